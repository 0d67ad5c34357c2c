/*
 * Checks how raw announcements are brought into one form and which of them a register may link to.
 * Most records go through normalizeService first, so the rules for places, hubs and targets are
 * tried on what the network would really yield.
 */
import { expect, test } from 'vitest';
import {
  type DiscoveredService,
  dedupeByDeviceId,
  estNotreHub,
  isCompatible,
  normalizeService,
  pickTargets,
} from './MultiCaisseDiscoveryProtocol';

const found = (txt: Record<string, string>, addresses = ['192.168.1.30']) =>
  normalizeService({ name: 'Quillora X', host: 'x.local', port: 8301, addresses, txt });
/**
 * The extra members are laid over the normalized record, so a test can set what normalizing would
 * not give, such as a null address beside a valid announcement. An empty bl becomes null.
 */
const peer = (bl: string, more: Partial<DiscoveredService> = {}) => ({
  ...found({ role: 'peer', protocolversion: '1', deviceid: 'B', bl }),
  ...more,
});
const hub = (bl: string, more: Partial<DiscoveredService> = {}) => peer(bl, { role: 'hub', ...more });

test('an announcement is read whatever its spelling, and without an address of use it has none', () => {
  // Keys are matched without regard to case, ' 1.2' is parsed to 1, and the IPv6 and 169.254
  // addresses are passed over for the first usable one.
  expect(
    found({ ROLE: 'hub', DeviceId: 'H1', protocolversion: ' 1.2' }, ['fe80::1', '169.254.3.4', '10.0.0.7']),
  ).toEqual({
    name: 'Quillora X',
    host: 'x.local',
    ip: '10.0.0.7',
    port: 8301,
    deviceId: 'H1',
    deviceName: 'Quillora X',
    role: 'hub',
    protocolVersion: 1,
    bl: null,
  });
  // Only keys are forgiven their case: the value 'Hub' isn't 'hub', so the role falls back to
  // peer.
  expect(found({ role: 'Hub', bl: '' }, ['fe80::1', '169.254.3.4'])).toMatchObject({
    ip: null,
    role: 'peer',
    protocolVersion: null,
    bl: null,
  });
});

test.each<[string, DiscoveredService, string | null, boolean]>([
  ['a register of the same place', peer('P1'), 'P1', true],
  ['a register of another place', peer('P2'), 'P1', false],
  ['a register, for one without a place', peer(''), null, false],
  ['a register without a place', peer(''), 'P1', false],
  ['a register of another protocol', peer('P1', { protocolVersion: 2 }), 'P1', false],
  ['a register that can be reached by IPv6 only', peer('P1', { ip: null }), 'P1', false],
  ['a customer display', peer('P1', { role: 'display' }), 'P1', false],
  ['a hub that names no place', hub(''), 'P1', true],
  ['a hub, for a register without a place', hub('P2'), null, true],
  ['the hub of another place', hub('P2'), 'P1', false],
])('whether to link to %s', (_, service, pairedBl, expected) => {
  expect(isCompatible(service, { pairedBl })).toBe(expected);
});

// Unlike isCompatible, this asks for no address; that is how a hub that is announced but can't be
// reached is told from no hub at all.
test('its own hub counts as announced even without an address', () => {
  const own = { pairedBl: 'P1', selfDeviceId: 'A' };
  expect(estNotreHub(hub('P1', { ip: null }), own)).toBe(true);
  expect(estNotreHub(hub('P2'), own)).toBe(false);
  expect(estNotreHub(hub('P1', { deviceId: 'A' }), own)).toBe(false);
  expect(estNotreHub(peer('P1'), own)).toBe(false);
});

test('a hub is the only one to link to, and each device counts once', () => {
  const [a, b, c] = ['A', 'B', 'C'].map((deviceId) => peer('P1', { deviceId }));
  expect(pickTargets([a!, b!, c!], { selfDeviceId: 'A' })).toEqual([b, c]);
  expect(pickTargets([a!, hub('P1', { deviceId: 'H' }), c!], { selfDeviceId: 'A' })).toMatchObject([
    { deviceId: 'H' },
  ]);

  const nameless = peer('P1', { deviceId: null });
  const moved = { ...a!, ip: '10.0.0.1' };
  // The later record of A takes over the first one's place, ahead of B, and the nameless one moves
  // to the end although it came first.
  expect(dedupeByDeviceId([nameless, a!, b!, moved])).toEqual([moved, b, nameless]);
});
