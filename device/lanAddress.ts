import type { NetworkInterfaceInfo } from 'node:os';

/** Networks inside the machine and tunnels out of it: no other register is reached there. */
const VIRTUAL =
  /^(br-|cali|cni|cilium|docker|flannel|incus|ipsec|lxc|lxd|nordlynx|podman|ppp|tailscale|tap|tun|utun|vethernet|veth|virbr|virtualbox|vmnet|vmware|vnet|wg|zt)/i;

type Interfaces = Readonly<
  Record<string, readonly Pick<NetworkInterfaceInfo, 'address' | 'family' | 'internal'>[] | undefined>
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

/** Whether somebody who called this address came in over that adapter, or from this machine. */
export function cameOver(adapter: string, called: string | undefined, interfaces: Interfaces): boolean {
  const address = called?.replace(/^::ffff:/, '') ?? '';
  return address.startsWith('127.') || (interfaces[adapter] ?? []).some((own) => own.address === address);
}
