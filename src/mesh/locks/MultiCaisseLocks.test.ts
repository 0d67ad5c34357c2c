/*
 * Plays three registers in one process, with a list in place of the network. Frames pile up in
 * `air` until `deliver` hands them to everybody but their sender, so claims made before it cross
 * as if made at once. `beforeEach` renews the registers and both lists, which the tests share.
 */
import { beforeEach, expect, test } from 'vitest';
import { expectConsole } from '../../testing/expectConsole';
import type { MeshFrame } from '../transport/MeshFrame';
import { MultiCaisseLocks } from './MultiCaisseLocks';

let heard: unknown[];
/** What the registers have said and not yet heard. */
let air: { readonly from: string; readonly frame: MeshFrame }[];
let registers: Record<'A' | 'B' | 'C', MultiCaisseLocks>;

const register = (name: string) =>
  new MultiCaisseLocks({
    send: (frame) => air.push({ from: name, frame }) > 0,
    emit: (event, value) => heard.push([name, event, value]),
    getDeviceId: () => name,
    getDeviceName: () => `Caisse ${name}`,
  });

/**
 * Keeps the order of sending. Whatever isn't a TABLE_LOCK goes to `applyUnlock`, so no third kind
 * may be in the air.
 */
function deliver(): void {
  for (const { from, frame } of air.splice(0))
    for (const [name, locks] of Object.entries(registers)) {
      if (name === from) continue;
      if (frame.type === 'TABLE_LOCK') locks.applyLock(frame);
      else locks.applyUnlock(frame);
    }
}
const holders = () =>
  Object.values(registers).map((locks) => (locks.holdsTable(7) ? 'self' : locks.isTableLocked(7).deviceName));

beforeEach(() => {
  heard = [];
  air = [];
  registers = { A: register('A'), B: register('B'), C: register('C') };
});

// C claims nothing and must reach the answer from the two frames alone: with 100 and 101 it first
// notes A, then B. At equal times 'A' <= 'B' decides.
test.each([
  [100, 101, ['Caisse B', 'self', 'Caisse B']],
  [101, 100, ['self', 'Caisse A', 'Caisse A']],
  [100, 100, ['self', 'Caisse A', 'Caisse A']],
])('taken at %i and %i at once, all know the same holder', (a, b, expected) => {
  registers.A.lockTable(7, a);
  registers.B.lockTable('7', b);
  deliver();
  expect(holders()).toEqual(expected);
});

test('the loser hears of it, and only the holder can give the table back', () => {
  const warn = expectConsole('TABLE_UNLOCK ignore');
  registers.A.lockTable('7', 100);
  // Claiming again keeps the 100 of the first claim; with 300 A would beat B's 200.
  registers.A.lockTable('7', 300);
  registers.B.lockTable('7', 200);
  deliver();
  const winner = { tableNumber: '7', deviceId: 'B', deviceName: 'Caisse B' };
  expect(heard.filter((event) => (event as string[])[0] === 'A')).toEqual([
    ['A', 'tableLockDenied', winner],
    ['A', 'tableLockChange', { ...winner, locked: true }],
  ]);

  // C holds nothing but sends its frame all the same. A has B noted and warns; B keeps its own
  // claim, which `applyUnlock` doesn't touch.
  registers.C.unlockTable(7);
  deliver();
  expect(warn).not.toEqual([]);
  expect(holders()).toEqual(['Caisse B', 'self', 'Caisse B']);
  registers.B.unlockTable(7);
  deliver();
  expect(holders()).toEqual([undefined, undefined, undefined]);
});

test('a hub decides alone, and what was learnt through it goes with those who can no longer be heard', () => {
  const { A } = registers;
  A.lockTable('7', 900);
  // Without `acquiredAt` the time reads as 0 and would lose to 900: a denial is obeyed without
  // comparing times.
  A.applyDenied({ type: 'TABLE_LOCK_DENIED', tableNumber: 7, deviceId: 'B', deviceName: null });
  expect(A.holdsTable(7)).toBe(false);
  A.lockTable('8');
  const locks = { 7: { deviceId: 'B' }, 8: { deviceId: 'A' }, 9: { deviceId: 'C' }, 10: null };
  A.applyState({ type: 'TABLE_LOCKS_STATE', locks });
  expect([...A.lockedTables.keys()]).toEqual(['7', '9']);
  expect(A.holdsTable(8)).toBe(true);
  A.dropLocksExceptOf(new Set(['C']));
  expect([...A.lockedTables.keys()]).toEqual(['9']);
});

test('says what it holds to who links later, and takes no claim on an empty name', () => {
  const { A } = registers;
  expect(A.lockTable('')).toBe(false);
  A.lockTable('7', 100);
  const told: MeshFrame[] = [];
  A.announceOwnLocks((frame) => told.push(frame) > 0);
  expect(told).toEqual([
    { type: 'TABLE_LOCK', tableNumber: '7', acquiredAt: 100, deviceId: 'A', deviceName: 'Caisse A' },
  ]);
});
