import { BlockList, isIPv4, type Socket } from 'node:net';
import type { NetworkInterfaceInfo } from 'node:os';

/** Networks inside the machine and tunnels out of it: no other register is reached there. */
const VIRTUAL =
  /^(br-|cali|cni|cilium|docker|flannel|incus|ipsec|lxc|lxd|nordlynx|podman|ppp|tailscale|tap|tun|utun|vethernet|veth|virbr|virtualbox|vmnet|vmware|vnet|wg|zt)/i;

type Interfaces = Readonly<
  Record<
    string,
    | readonly (Pick<NetworkInterfaceInfo, 'address' | 'family' | 'internal'> & { cidr?: string | null })[]
    | undefined
  >
>;

/** Where other machines on the local network reach this one, on the given adapter if any; none without a network. */
export function lanAddress(interfaces: Interfaces, adapter?: string): string | undefined {
  return Object.entries(interfaces)
    .filter(([name]) => (adapter ? name === adapter : !VIRTUAL.test(name)))
    .flatMap(([, addresses]) => addresses ?? [])
    .find(
      ({ address, family, internal }) => family === 'IPv4' && !internal && !address.startsWith('169.254.'),
    )?.address;
}

/** Whether a caller came in over that adapter, or from this machine. */
export function cameOver(
  adapter: string,
  { localAddress, remoteAddress }: Pick<Socket, 'localAddress' | 'remoteAddress'>,
  interfaces: Interfaces,
): boolean {
  const called = ipv4(localAddress);
  if (called.startsWith('127.')) return true;
  if (!interfaces[adapter]?.some(({ address }) => address === called)) return false;
  // The system takes calls for any address of its own on every network.
  const near = Object.keys(interfaces).filter((name) => isNear(ipv4(remoteAddress), interfaces[name]));
  return near.length === 0 || near.includes(adapter);
}

const ipv4 = (address = '') => address.replace(/^::ffff:/, '');

/** Whether an address belongs to the network of one of these. */
function isNear(caller: string, own: Interfaces[string] = []): boolean {
  const networks = new BlockList();
  for (const { address, cidr, family } of own)
    if (cidr && family === 'IPv4') networks.addSubnet(address, Number(cidr.split('/')[1]));
  return isIPv4(caller) && networks.check(caller);
}
