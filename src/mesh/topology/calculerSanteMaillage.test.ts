/*
 * Checks how the health of the other registers is worked out from links, announcements and peer
 * lists. One test passes the state of each look on to the next at a time of its choice, so the
 * delays run without a clock. The other lets the sources disagree within a single look.
 */
import { expect, test } from 'vitest';
import { normalizeService } from '../transport/MultiCaisseDiscoveryProtocol';
import { calculerSanteMaillage, type ListePairs, type SanteEtat } from './calculerSanteMaillage';

const SECOND = 1000;
const start = 1_000_000;
const link = { deviceId: 'B', nom: 'Bar', ip: '10.0.0.2' };
const found = normalizeService({ txt: { deviceid: 'B', devicename: 'Caisse B' }, addresses: ['10.0.0.9'] });

test('a register that loses its link is waited for, then out of reach, and forgotten after two minutes', () => {
  let etat: SanteEtat = new Map();
  const at = (seconds: number, how: 'linked' | 'found' | 'unseen') => {
    const vues = { linked: { liaisons: [link] }, found: { services: [found] }, unseen: {} }[how];
    const now = start + seconds * SECOND;
    const sante = calculerSanteMaillage({ ...vues, etat }, { now, selfDeviceId: 'A' });
    // With a fresh map instead, each look would start the delays again.
    etat = sante.etat;
    const [caisse] = sante.caisses;
    return caisse && [caisse.etat, (caisse.depuis - start) / SECOND, sante.etatGlobal];
  };

  expect(at(0, 'linked')).toEqual(['reliee', 0, null]);
  expect(at(60, 'linked')).toEqual(['reliee', 0, null]);
  expect(at(70, 'found')).toEqual(['connexion', 70, 'connexion']);
  // Nobody mentions B here, so it isn't listed, but its entry from second 70 is kept: at 99 it has
  // waited 29 s, at 100 the full 30.
  expect(at(80, 'unseen')).toBeUndefined();
  expect(at(99, 'found')).toEqual(['connexion', 70, 'connexion']);
  expect(at(100, 'found')).toEqual(['injoignable', 100, 'incomplet']);
  expect(at(219, 'found')).toEqual(['injoignable', 100, 'incomplet']);
  // Last seen at 219, it has been silent for exactly 120 s, so its entry is dropped and the wait
  // starts over.
  expect(at(339, 'found')).toEqual(['connexion', 339, 'connexion']);
});

test('what is surest names a register, and each that sees it is told once', () => {
  const named = (deviceName: string | null) => ({ deviceId: 'B', deviceName, ip: '10.0.0.3' });
  const self = { deviceId: 'A', deviceName: 'Self', ip: null };
  const other = { deviceId: 'D', deviceName: null, ip: '10.0.0.4' };
  const listesPairs = new Map<string, ListePairs>([
    ['C', { recuA: 0, nom: 'Terrasse', liens: [named('X'), named('Y'), self, other] }],
  ]);
  const look = { now: start, selfDeviceId: 'A' };
  const { caisses } = calculerSanteMaillage({ liaisons: [link], services: [found], listesPairs }, look);
  expect(caisses).toMatchObject([
    { deviceId: 'B', nom: 'Bar', ip: '10.0.0.2', vuePar: ['Terrasse'] },
    { deviceId: 'D', nom: 'D', ip: '10.0.0.4', vuePar: ['Terrasse'] },
  ]);
  // Without the link the announcement is the surest source, so its name and address win over X and
  // Y.
  expect(calculerSanteMaillage({ services: [found], listesPairs }, look).caisses[0]).toMatchObject({
    nom: 'Caisse B',
    ip: '10.0.0.9',
  });
});
