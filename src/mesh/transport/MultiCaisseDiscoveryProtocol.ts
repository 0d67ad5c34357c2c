import type { FoundService } from '../../platform/Discovery';

/** Registers that speak another one can't be linked. */
export const PROTOCOL_VERSION = 1;
/** On which registers hear each other. */
export const MESH_PORT = 8301;

/** A register, the hub through which registers may talk, or a screen that faces the guest. */
export type DiscoveredRole = 'peer' | 'hub' | 'display';

export type DiscoveredService = {
  readonly name: string | null;
  readonly host: string | null;
  /** The first IPv4 address that others can reach. */
  readonly ip: string | null;
  readonly port: number | null;
  readonly deviceId: string | null;
  readonly deviceName: string | null;
  readonly role: DiscoveredRole;
  readonly protocolVersion: number | null;
  /** The business location. */
  readonly bl: string | null;
};

const isReachable = (address: unknown): address is string =>
  typeof address === 'string' && /^\d{1,3}(\.\d{1,3}){3}$/.test(address) && !address.startsWith('169.254.');

/** What a machine announced, in one form; it comes from outside, so nothing of it is sure. */
export function normalizeService(found: Partial<FoundService>): DiscoveredService {
  const { name, host, port, addresses = [], txt = {} } = found;
  const said = new Map(Object.entries(txt).map(([key, value]) => [key.toLowerCase(), value]));
  const role = said.get('role');
  const version = Number.parseInt(said.get('protocolversion') ?? '', 10);
  return {
    name: name || null,
    host: host || null,
    ip: addresses.find(isReachable) ?? null,
    port: typeof port === 'number' ? port : null,
    deviceId: said.get('deviceid') || null,
    deviceName: said.get('devicename') || name || null,
    role: role === 'hub' || role === 'display' ? role : 'peer',
    protocolVersion: Number.isNaN(version) ? null : version,
    bl: said.get('bl') || null,
  };
}

type OwnPlace = { readonly pairedBl?: string | null };
type OwnDevice = { readonly selfDeviceId?: string | null };

/** Whether this register may link to it. Registers must name the same business location, a hub may name none. */
export function isCompatible(service: DiscoveredService | null | undefined, { pairedBl }: OwnPlace): boolean {
  if (!service?.ip || service.role === 'display' || service.protocolVersion !== PROTOCOL_VERSION)
    return false;
  if (service.role === 'hub') return !pairedBl || !service.bl || pairedBl === service.bl;
  return Boolean(pairedBl) && pairedBl === service.bl;
}

/** Whether it is the hub of this register's business location, reachable or not. */
export function estNotreHub(
  service: DiscoveredService | null | undefined,
  { pairedBl, selfDeviceId }: OwnPlace & OwnDevice,
): boolean {
  return (
    service?.role === 'hub' &&
    (!selfDeviceId || service.deviceId !== selfDeviceId) &&
    service.protocolVersion === PROTOCOL_VERSION &&
    (!pairedBl || !service.bl || pairedBl === service.bl)
  );
}

/** Whom to link to: the hub alone where there is one, else every other register. */
export function pickTargets(
  services: readonly DiscoveredService[],
  { selfDeviceId }: OwnDevice,
): DiscoveredService[] {
  const others = services.filter((service) => !selfDeviceId || service.deviceId !== selfDeviceId);
  const hub = others.find(({ role }) => role === 'hub');
  return hub ? [hub] : others;
}

/** One record for each device, the last that came, in the place of the first; those without a name follow. */
export function dedupeByDeviceId(services: readonly DiscoveredService[]): DiscoveredService[] {
  const known = new Map<string, DiscoveredService>();
  for (const service of services) if (service.deviceId) known.set(service.deviceId, service);
  return [...known.values(), ...services.filter(({ deviceId }) => !deviceId)];
}
