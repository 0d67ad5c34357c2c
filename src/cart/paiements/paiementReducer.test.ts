/*
 * Plays lists of actions through the reducer, without the store, and checks what the payments add
 * up to. Each list starts from the initial state, so the cases share nothing. The result is cut
 * down to four amounts in a fixed order: paid, still due, change, tips.
 */
import { expect, test } from 'vitest';
import { buildPaiementsSignature } from '../buildCartSignature';
import type { PaymentEntry } from './PaymentEntry';
import {
  initialPaiements,
  type PaiementAction,
  type PaiementState,
  paiementReducer,
} from './paiementReducer';

const after = (...actions: PaiementAction[]) => actions.reduce(paiementReducer, initialPaiements);
const total = (payload: number): PaiementAction => ({ type: 'SET_MONTANT_TOTAL', payload });
const add = (montant: number, typePaiement?: string): PaiementAction => ({
  type: 'ADD_PAIEMENT',
  payload: { montant, typePaiement },
});
const remove = (payload: number): PaiementAction => ({ type: 'REMOVE_PAIEMENT', payload });
/**
 * Typing alone adds nothing: the amount becomes a payment at the validation, where text that is no
 * number counts as 0 and is refused.
 */
const typed = (payload: string): PaiementAction[] => [
  { type: 'SET_MONTANT_SAISI', payload },
  { type: 'VALIDATE_PAIEMENT' },
];
const totals = ({ montantPaye, montantRestant, renduMonnaie, totalPourboires }: PaiementState) => [
  montantPaye,
  montantRestant,
  renduMonnaie,
  totalPourboires,
];

// In the refund, the typed 5 is refused because the total is negative, so only -10 counts. In the
// last case the new total recounts what is due, 20 - 25 = -5, while the change stays at the 25 -
// 10 = 15 of the payment.
test.each<[string, PaiementAction[], number[]]>([
  ['more cash than is due', [total(42.5), add(50)], [50, -7.5, 7.5, 0]],
  ['a tip on top', [total(42.5), add(42.5), add(5, 'pourboire')], [42.5, 0, 0, 5]],
  ['several payments of centimes leave nothing due', [total(5.2), add(1.1), add(4.1)], [5.2, 0, 0, 0]],
  ['and no change', [total(5.1), add(4.2), add(0.9)], [5.1, 0, 0, 0]],
  ['a payment taken back', [total(20), add(25), remove(0)], [0, 20, 0, 0]],
  ['a payment that isn’t there taken back', [total(20), add(25), remove(4)], [25, -5, 5, 0]],
  ['a refund', [total(-10), ...typed('5'), ...typed('-10')], [-10, 0, 0, 0]],
  [
    'typed amounts',
    [total(20), ...typed(''), ...typed('0'), ...typed('abc'), ...typed('7.5')],
    [7.5, 12.5, 0, 0],
  ],
  ['a new total keeps the change until the next payment', [total(10), add(25), total(20)], [25, -5, 15, 0]],
])('%s', (_, actions, expected) => {
  expect(totals(after(...actions))).toEqual(expected);
});

test('emptying keeps the total; payments loaded with a ticket are what changes are measured against', () => {
  const stored: PaymentEntry[] = [
    { id: 'a', modePaiementId: 'cash', montant: 10 },
    { id: 'b', modePaiementId: 'card', montant: 5 },
  ];
  // Loading sets the list and its baseline together; taking a payment out changes only the list,
  // so the two signatures part.
  const loaded = after(total(30), { type: 'LOAD_PAIEMENTS', payload: stored });
  expect(totals(loaded)).toEqual([15, 15, 0, 0]);
  expect(buildPaiementsSignature(loaded.paiements)).toBe(loaded.paiementsBaseline);
  expect(buildPaiementsSignature(paiementReducer(loaded, remove(0)).paiements)).not.toBe(
    loaded.paiementsBaseline,
  );
  expect(paiementReducer(loaded, { type: 'RESET_PAIEMENTS' })).toEqual({
    ...initialPaiements,
    montantTotal: 30,
  });
});
