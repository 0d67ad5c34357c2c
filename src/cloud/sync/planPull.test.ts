/*
 * Puts one answer and one set of local rows through planPull under different orders, and checks
 * which rows go here, which pulled rows aren't stored again, and whether unknown rows count as
 * settled.
 */
import { expect, test } from 'vitest';
import { entityOf } from './localCatalogue';
import { type PullOrder, planPull } from './planPull';
import { readPulled } from './pullData';

/** The back office has a screen of its own, no room and no printer, and a tax that hasn't changed. */
const pulled = readPulled({
  ecran: [{ id: 'theirs', payload: {}, version: 1 }],
  taxe: [{ id: 'same', payload: {}, version: 1 }],
  ...{ salle: [], imprimante: [] },
});
/**
 * taxe:same has version 1 on both sides, so where changes go out, old keeps it with this stored
 * fingerprint and the pull doesn't overwrite it.
 */
const before = {
  versions: { 'ecran:had': 1, 'ecran:offered': 1, 'taxe:same': 1 },
  fingerprints: { 'taxe:same': 'changed here since' },
};
/**
 * imprimante:own stays under every order below: printers are needed to sell, and the answer has
 * none.
 */
const here = ['ecran:had', 'ecran:offered', 'ecran:own', 'salle:own', 'taxe:own', 'imprimante:own'].map(
  (key) => ({ key, entity: entityOf(key), id: key.slice(key.indexOf(':') + 1) }),
);
const shared: PullOrder = { isWhole: false, changesHere: 'goOut', unlisted: 'mirror', isMaster: false };

const anew = { isWhole: true, unlisted: 'giveWay' } as const;

test.each<[string, Partial<PullOrder>, string, string, boolean]>([
  ['both change it', {}, 'ecran:had', 'taxe:same', false],
  ['it only listens', { unlisted: 'stay', changesHere: 'stay' }, 'ecran:had', '', true],
  ['all comes anew', { isWhole: true }, 'ecran:had', '', true],
  ['it has an owner', { isMaster: true, changesHere: 'giveWay' }, 'ecran:had ecran:own', '', true],
  ['it gives way', anew, 'ecran:had ecran:own salle:own taxe:own', '', true],
  [
    ...(['it was restored and gives way', { ...anew, unlisted: 'giveWayButDevices' }] as const),
    ...(['ecran:had ecran:own taxe:own', '', true] as const),
  ],
])('what a pull does with a catalogue when %s', (_, order, gone, old, isSettled) => {
  const open = new Set(['ecran:offered']);
  // With no since dates each list counts as whole, so ecran:had is taken as deleted even when
  // unlisted is 'stay'; ecran:offered is spared because it is open.
  const plan = planPull({ order: { ...shared, ...order }, pulled, before, open, here, since: {}, sent: {} });
  expect(plan.gone.map(({ key }) => key).join(' ')).toBe(gone);
  expect([[...plan.old.keys()].join(' '), plan.isSettled]).toEqual([old, isSettled]);
  // The house doesn't list them, whatever becomes of them here.
  expect([...plan.dropped]).toEqual(['ecran:had', 'ecran:offered']);
});
