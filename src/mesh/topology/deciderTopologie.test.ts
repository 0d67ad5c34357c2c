/*
 * Checks the choice between working alone, in a mesh and through a hub, at one fixed time. Each
 * row gives the announced services, what is kept of the previous decision, and the whole decision
 * expected.
 */
import { expect, test } from 'vitest';
import { normalizeService } from '../transport/MultiCaisseDiscoveryProtocol';
import { deciderTopologie, type TopologieEtat } from './deciderTopologie';

const service = (role: string, deviceid: string) => normalizeService({ txt: { role, deviceid } });
const [self, b, c, hub] = [
  service('peer', 'A'),
  service('peer', 'B'),
  service('peer', 'C'),
  service('hub', 'H'),
];
const now = 1_000_000;
const star = (secondsAgo: number) => ({ topologie: 'etoile' as const, hubVuA: now - secondsAgo * 1000 });
const none = { hubAnnonce: false, hubVuA: null, hubCible: null };
const seen = { hubAnnonce: true, hubVuA: now, hubCible: hub };

// In the 59 s row hubVuA stands after the spread, so the old time replaces the null of none: the
// grace period counts from when the hub was last seen and isn't renewed.
test.each<[string, (typeof self)[], Partial<TopologieEtat>, object]>([
  ['nobody else', [self], {}, { topologie: 'solo', cibles: [], ...none }],
  ['two others', [self, b, c], {}, { topologie: 'maillage', cibles: [b, c], ...none }],
  ['a hub', [self, b, hub], {}, { topologie: 'etoile', cibles: [hub], ...seen }],
  ['a hub out of reach', [b, hub], { hubInjoignableDepuis: 1 }, { topologie: 'solo', cibles: [], ...seen }],
  ['a hub gone for 59 s', [b], star(59), { topologie: 'etoile', cibles: [], ...none, hubVuA: now - 59_000 }],
  ['a hub gone for 60 s', [b], star(60), { topologie: 'maillage', cibles: [b], ...none }],
])('with %s', (_, services, previous, decision) => {
  expect(deciderTopologie(services, previous, { now, selfDeviceId: 'A' })).toEqual(decision);
});
