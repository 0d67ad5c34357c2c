/*
 * Checks when leaving a table asks first, by changing one member at a time of a stored ticket that
 * was opened and left alone. The baselines are built by the same functions that the code under
 * test compares with, so the cases hold whatever a signature looks like.
 */
import { expect, it } from 'vitest';
import { buildCartSignature, buildPaiementsSignature } from './buildCartSignature';
import type { CartItem } from './CartItem';
import { shouldConfirmTableDeselection } from './shouldConfirmTableDeselection';

const line = (id: string, quantity = 1): CartItem => ({
  itemId: `item_${id}`,
  article: { id, sousArticles: [{ libelle: 'SAUCE' }, { libelle: 'FRITES' }] },
  quantity,
  quantityOnHold: 0,
  prixUnitaire: 3,
  prixUnitaireBase: 3,
  remise: 0,
  total: 3 * quantity,
  tauxTva: 8.1,
  montantTva: 0.22 * quantity,
  niveauSuite: 0,
  commentaire: null,
});
const paid = { modePaiement: { id: 'especes' }, montant: 5 };
/**
 * Both baselines match the content, so this ticket by itself asks nothing; a case that asks does
 * so because of its own change.
 */
const loaded = {
  currentPendingTicketId: 't1' as string | null,
  items: [line('cafe'), line('the')],
  remiseGlobale: null,
  note: null as string | null,
  cartBaseline: buildCartSignature([line('cafe'), line('the')], null) as string | null,
  paiements: [paid],
  paiementsBaseline: buildPaiementsSignature([paid]) as string | null,
};

// The note of a line is no part of the signature, the note of the ticket is. A missing payment
// baseline counts as "no payments", so the one payment here is a change; a missing cart baseline
// equals no signature.
it.each<[title: string, change: Partial<typeof loaded>, asks: boolean]>([
  ['nothing has changed', {}, false],
  ['the same lines stand in another order', { items: [line('the'), line('cafe')] }, false],
  [
    'only the note of a line has changed',
    { items: [{ ...line('cafe'), commentaire: 'x' }, line('the')] },
    false,
  ],
  ['a quantity has changed', { items: [line('cafe', 2), line('the')] }, true],
  ['the ticket has a note', { note: 'Terrasse' }, true],
  ['a payment was taken', { paiements: [paid, paid] }, true],
  ['payments were taken where there were none', { paiementsBaseline: null }, true],
  ['the cart was never compared', { cartBaseline: null }, true],
  ['no stored ticket is open', { currentPendingTicketId: null, cartBaseline: null }, false],
  ['the cart is empty', { items: [] }, false],
])('when %s', (_, change, asks) => {
  expect(shouldConfirmTableDeselection({ ...loaded, ...change })).toBe(asks);
});

it('knows a cart in which two steaks, one rare and one well done, have changed places', () => {
  // The steaks have the same ids, price and quantity and differ only in their sub-article, so
  // sorting the lines by article alone would leave their order to chance.
  const steaks = ['SAIGNANT', 'BIEN CUIT'].map((libelle) => ({
    ...line('steak'),
    article: { id: 'steak', sousArticles: [{ libelle }] },
  }));
  expect(buildCartSignature(steaks.toReversed(), null)).toBe(buildCartSignature(steaks, null));
});
