/*
 * Checks planExchange case by case: each row changes a few fields of one usual situation, and the
 * resulting plan is written out as a phrase of steps and compared, followed by part of its last
 * pull order.
 */
import { expect, test } from 'vitest';
import { planExchange, type Situation, type Wanted } from './planExchange';

/** Both sides change a catalogue that both know. */
const usual: Situation = {
  ...{ tier: 'reporting', isTold: true, virgin: false, isLocked: false, seeding: null },
  ...{ isUndecided: false, isBroken: false, knowsHouse: true },
};
/**
 * The userChoice turns unlisted into 'giveWay' instead of 'giveWayButDevices'. Against an empty
 * house the adoption is passed over, and everything is sent.
 */
const adopting = { mode: 'adopt_bo', userChoice: 'adopt' } as const;
const whole = { forceFullCatalogPull: true };

test.each<[string, Partial<Situation>, Wanted, string, object]>([
  ['the usual', {}, {}, 'send changes, pull', { unlisted: 'mirror', isMaster: false }],
  ['an empty house', { virgin: true, isBroken: true }, whole, 'forget, send everything, pull', {}],
  ['an owner', { isLocked: true, isBroken: true }, {}, 'pull', { changesHere: 'giveWay', isMaster: true }],
  ['an owner that was put off', { isLocked: true, isUndecided: true }, {}, 'pull', { isMaster: false }],
  ['a house that only tells', { tier: 'none' }, {}, 'pull', { changesHere: 'stay' }],
  ['a house that refuses to speak', { isTold: false }, {}, 'send changes, pull', { unlisted: 'stay' }],
  ['a push that broke off', { isBroken: true }, {}, 'catch up, send changes, pull', {}],
  // Only a pull of changes names what was deleted there.
  ['whoever wants all anew', {}, whole, 'catch up, send changes, pull', { isWhole: true }],
  ['the same on a new register', { knowsHouse: false }, whole, 'send changes, pull', { isWhole: true }],
  ['an adoption', { seeding: adopting, isBroken: true }, {}, 'forget, pull', { unlisted: 'giveWay' }],
  ['an adoption of nothing', { seeding: adopting, virgin: true }, {}, 'forget, send everything, pull', {}],
])('what a sync does: %s', (_, situation, wanted, steps, order) => {
  const plan = planExchange({ ...usual, ...situation }, wanted);
  // False here, like a null forgotten or catchUp, is dropped by the filter below.
  const sends = plan.sends !== 'nothing' && `send ${plan.sends}`;
  const planned = [plan.forgotten && 'forget', plan.catchUp && 'catch up', sends, 'pull'];
  expect(planned.filter(Boolean).join(', ')).toBe(steps);
  // Only the fields that a row names are compared, so an empty object accepts any pull order.
  expect(plan.pull).toMatchObject(order);
});
