/*
 * Checks that an order put aside comes back into the cart as it was sold, and that two orders can
 * be joined there. The tests sell through the cart's actions, store the sale with saveOrder, then
 * load or merge it and read the cart, the payments and the stored tickets. Cart, payments and
 * database are shared by the whole module, so each test starts on a fresh register with the sale
 * forgotten. Within a test the order of calls matters, since each load replaces what the cart
 * held.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { paiementActions, paiementStore } from '../cart/paiements/paiementStore';
import { shouldConfirmTableDeselection } from '../cart/shouldConfirmTableDeselection';
import { ticketActions } from '../cart/ticketActions';
import { ticketStore } from '../cart/ticketStore';
import { QL_DEFAULT_IDS } from '../data/QL_DEFAULT_IDS';
import { RealmService } from '../data/RealmService';
import { ProfilTaxeService } from '../data/taxes/ProfilTaxeService';
import { TaxeService } from '../data/taxes/TaxeService';
import { addArticle } from '../testing/addArticle';
import { forgetSale } from '../testing/forgetSale';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { saveOrder } from '../testing/saveOrder';
import { writeSettings } from '../testing/writeSettings';
import { beyondOrders } from '../tickets/orders/beyondOrders';
import { restoreRemiseGlobale } from '../tickets/orders/remiseGlobaleDuTicket';
import { readTicket } from '../tickets/readTicket';
import { TicketFinalizationService } from './TicketFinalizationService';
import { TicketLoadingService } from './TicketLoadingService';

/**
 * Both are called without their service in front, so neither may rely on this.
 */
const { loadPendingTicketForTable, mergeCartWithPendingTicket } = TicketLoadingService;
const { addItem, setNote, setRemiseGlobale } = ticketActions;
/**
 * Reads the store anew at each call; a result that was kept, like before in the first test, still
 * shows the cart as it was then.
 */
const cart = () => ticketStore.getSnapshot();
const ids = () =>
  RealmService.getReadable()
    .all('Ticket')
    .toArray()
    .map(({ id }) => id);

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
  forgetSale();
});
afterEach(async () => {
  // A ticket is returned as soon as it is stored and its prints follow, so they must have ended
  // before the register closes under them.
  await TicketFinalizationService.attendreImpressions();
  vi.restoreAllMocks();
  await register.close();
});

test('an order comes back as it was and counts as unchanged, whatever its articles cost by then', async () => {
  const bacon = { libelle: 'BACON', prixUnitaire: 1.5, quantite: 1 };
  const burger = addArticle('burger', 10);
  addItem({ ...burger, sousArticles: [bacon] }, 2, null, { tauxTva: 8.1, remiseDirecte: 1 });
  addItem(burger, 1, 10, { tauxTva: 8.1, remiseDirecte: 10 });
  const traiteur = addArticle('traiteur', 20, 'ouvert');
  addItem({ ...traiteur, sousArticles: [bacon] }, 1, 37, { tauxTva: 2.6 });
  setRemiseGlobale({ type: 'pourcentage', valeur: 10, libelle: 'Club' });
  setNote('Allergie noix');
  const before = cart();
  const id = await saveOrder('07', [{ montant: 5, modePaiement: { id: 'cash' } }]);

  // Table names are compared as text: 7 is not 07, and the leading zero counts.
  expect(loadPendingTicketForTable(7)).toBeNull();
  expect(loadPendingTicketForTable('07')?.id).toBe(id);
  const { total, tableNumber, note, remiseGlobale } = cart();
  expect({ total, tableNumber, note, remiseGlobale }).toEqual({
    total: before.total,
    tableNumber: '07',
    note: 'Allergie noix',
    remiseGlobale: { type: 'pourcentage', valeur: 10, libelle: 'Club' },
  });
  // An order that was just loaded holds nothing unsaved, so leaving its table needs no
  // confirmation.
  expect(shouldConfirmTableDeselection({ ...cart(), ...paiementStore.getSnapshot() })).toBe(false);
  expect(paiementStore.getSnapshot().montantRestant).toBeCloseTo(before.total - 5, 8);
  // The same burger without the discount doesn't join the discounted line: it becomes a fourth
  // one.
  addItem({ ...burger, sousArticles: [bacon] }, 1, null, { tauxTva: 8.1 });
  expect(cart().items.length).toBe(4);

  // The article now costs 20 in the catalogue, but the loaded lines must keep the price they were
  // sold at.
  const dearer = addArticle('burger', 20);
  loadPendingTicketForTable('07');
  expect(cart().total).toBe(before.total);
  // The burger lines share article and tax rate, so the itemId is what singles out the one to
  // change.
  const [withBacon] = cart().items;
  ticketActions.updateQuantity('burger', 4, 8.1, null, 0, withBacon!.itemId);
  addItem({ ...dearer, sousArticles: [bacon] }, 1, null, { tauxTva: 8.1 });
  // The discount of 1 on two burgers is 0.5 each, so four cost 4 × (11.5 - 0.5) = 44. The second
  // line stays at nothing, 10 less 10. The price of 37 that was typed in already includes the
  // bacon, while the new burger takes the new price, 20 + 1.5.
  expect(cart().items.map(({ quantity, total }) => [quantity, total])).toEqual([
    [4, 44],
    [1, 0],
    [1, 37],
    [1, 21.5],
  ]);
});

// Each row gives the article, the type it is sold as, the table and the type expected back. Where
// the tax rate doesn't tell, a table means eaten here, and without one the default setting
// decides.
test.each([
  ['what is eaten here', 'plat', 'dineIn', null, 'dineIn'],
  ['a takeaway, also of guests at a table', 'plat', 'takeAway', '5', 'takeAway'],
  ['wine, whose VAT doesn’t tell, as the register usually sells', 'vin', 'dineIn', null, 'takeAway'],
  ['wine on a table', 'vin', 'dineIn', '5', 'dineIn'],
] as const)('an order comes back with its type: %s', async (_, article, sold, table, expected) => {
  writeSettings({ default_order_type: 'takeAway' });
  await TaxeService.initializeDefaultTaxes('CH');
  await ProfilTaxeService.initializeDefaultProfils('CH');
  const realm = RealmService.getRealm();
  const profils = { plat: QL_DEFAULT_IDS.profilNormal, vin: QL_DEFAULT_IDS.profilTauxPlein };
  realm.write(() => {
    for (const [id, profil] of Object.entries(profils))
      realm.create('Famille', { id, libelle: id, profilTaxe: realm.find('ProfilTaxe', profil) });
  });
  ticketActions.setOrderType(sold);
  addItem(addArticle(article, 10, 'fixe', article));
  const id = await saveOrder(table);
  const other = sold === 'dineIn' ? 'takeAway' : 'dineIn';
  // The cart is set to the opposite type first, so where the type sold is expected back, it must
  // come from the order and not from what the cart had left.
  ticketActions.setOrderType(other);
  if (table) loadPendingTicketForTable(table);
  else TicketLoadingService.loadPendingTicketWithoutTable(id);
  expect(cart().orderType).toBe(expected);

  forgetSale();
  addItem(addArticle('bon', 20));
  ticketActions.setOrderType(other);
  // Merging into a cart that already has an article and the other type must still give the type of
  // the order.
  mergeCartWithPendingTicket(id);
  expect(cart().orderType).toBe(expected);
});

test('a line keeps its price each time it is stored, above that of the catalogue and for nothing too', async () => {
  const vin = addArticle('vin', 10);
  const eau = addArticle('eau', 0);
  addItem(vin, 1, 15);
  addItem(eau);
  await saveOrder('5');
  addArticle('eau', 3);
  // Several rounds of loading and storing would show a price that drifts or falls back to the
  // catalogue, where the wine costs 10 and the water now 3.
  for (let time = 0; time < 3; time++) {
    loadPendingTicketForTable('5');
    await TicketFinalizationService.finalizeTicket({ ...cart(), paiements: [], caisseId: 0 });
  }
  loadPendingTicketForTable('5');
  for (const { article, itemId } of cart().items)
    ticketActions.updateQuantity(article.id, 2, null, null, 0, itemId);
  addItem(vin);
  // Two wines at 15, two waters that stay free, and a new wine at 10 on a line of its own.
  expect(cart().items.map(({ total }) => total)).toEqual([30, 0, 10]);
});

test('a table has one order, however its name is written', async () => {
  addItem(addArticle('cafe', 3.9));
  const id = await saveOrder('T2');
  // Case and spaces at the end don't tell tables apart, but the cart shows the name as it was
  // stored.
  expect(loadPendingTicketForTable('t2')?.id).toBe(id);
  expect(cart().tableNumber).toBe('T2');
  // The cart lets go of the first order here, so the next save makes a second order on the same
  // table.
  forgetSale();
  addItem(addArticle('the', 4.2));
  const other = await saveOrder('t2 ');
  expect(TicketLoadingService.findPendingTicketsForTable('T2').map((order) => order.id)).toEqual([id, other]);
});

test('an order is found by its id as long as it waits on that table, else the newest of the table is', async () => {
  addItem(addArticle('cafe', 3.9));
  const first = await saveOrder('4');
  addItem(addArticle('the', 4.2));
  const second = await saveOrder('4');
  expect(loadPendingTicketForTable('4', { ticketId: first })?.id).toBe(first);
  // An id whose order waits on another table gives null instead of falling back, and the cart
  // keeps the order it had.
  expect(loadPendingTicketForTable('5', { ticketId: first })).toBeNull();
  expect(cart().currentPendingTicketId).toBe(first);
  // Once sold, the first order no longer waits, so its id is passed over and the newest of the
  // table is loaded.
  await TicketFinalizationService.finalizeTicket({ ...cart(), paiements: [] });
  expect(loadPendingTicketForTable('4', { ticketId: first })?.id).toBe(second);

  const realm = RealmService.getRealm();
  // Deleting the article leaves the stored line without one, so it can't go back into the cart.
  realm.write(() => realm.delete(realm.find('Article', 'the')!));
  ticketActions.setTable(null);
  realm.write(() => realm.createOrUpdate('Ticket', { id: second, commentaire: 'Anniversaire' }));
  const onLignesRetirees = vi.fn();
  expect(loadPendingTicketForTable('4', { onLignesRetirees })?.id).toBe(second);
  // The amount is that of the stored line, as the article is gone.
  expect(onLignesRetirees).toHaveBeenCalledExactlyOnceWith({ nombre: 1, quantite: 1, montant: 4.2 });
  // An order whose lines are all lost is still opened, and its note arrives.
  expect(cart()).toMatchObject({ items: [], total: 0, note: 'Anniversaire' });
});

// The lines add up to 50. So 5 is 10 % and takes the name of the discount that is set up, 2.5 is 5
// % with no such discount, and 3.33, being 6.66 %, stays an amount.
test.each([
  [5, { type: 'pourcentage', valeur: 10, libelle: 'Amis' }],
  [2.5, { type: 'pourcentage', valeur: 5, libelle: 'Remise manuelle' }],
  [3.33, { type: 'montant', valeur: 3.33, libelle: 'Remise manuelle' }],
  [0, null],
])('a discount of which only the amount %f is known', (remise, expected) => {
  const realm = RealmService.getRealm();
  const now = new Date();
  const amis = { id: 'r', libelle: 'Amis', type: 'pourcentage', valeur: 10, actif: true, ordre: 1 };
  realm.write(() => realm.create('Remise', { ...amis, dateCreation: now, dateModification: now }));
  const ticket = { remise, remiseType: null, remiseValeur: null, remiseLibelle: null };
  expect(restoreRemiseGlobale(ticket, [{ total: 30 }, { total: 20 }])).toEqual(expected);
});

test('the cart joins the order of a table, and the order that it came from ends when both are stored', async () => {
  const [cafe, the, tarte] = [addArticle('cafe', 3.9), addArticle('the', 4.2), addArticle('tarte', 6.5)];
  addItem(cafe, 2);
  addItem(the);
  setNote('Allergie noix');
  const table = await saveOrder('7', [{ montant: 5, modePaiement: { id: 'cash' } }]);
  addItem(cafe);
  addItem(tarte);
  setNote('Anniversaire');
  const former = await saveOrder(null);
  const realm = RealmService.getRealm();
  const tell = (id: string, quantitesImprimees: string) =>
    realm.write(() => realm.createOrUpdate('Ticket', { id, quantitesImprimees }));
  // What was printed is counted per order; the joined order must carry the sum, here 2 + 1
  // coffees.
  tell(table, '{"cafe_0.0":2,"the_0.0":1}');
  tell(former, '{"cafe_0.0":1,"tarte_0.0":1}');

  TicketLoadingService.loadPendingTicketWithoutTable(former);
  // This order is already in the cart, so merging it returns it at once and the total isn't
  // doubled.
  expect(mergeCartWithPendingTicket(former)?.id).toBe(former);
  expect(cart().total).toBe(10.4);
  mergeCartWithPendingTicket(table);
  // Both are in the cart now.
  mergeCartWithPendingTicket(former);
  // The coffees become one line, 3 × 3.9 = 11.7, and the total is 12 + 10.4. The note of the order
  // comes before that of the cart.
  expect(cart()).toMatchObject({
    tableNumber: '7',
    note: 'Allergie noix / Anniversaire',
    total: 22.4,
    items: [{ quantity: 3, total: 11.7 }, { article: { id: 'tarte' } }, { article: { id: 'the' } }],
  });
  const { montantRestant, paiements } = paiementStore.getSnapshot();
  expect(montantRestant).toBe(17.4);
  // Merging changes the cart alone, so both orders are still stored until the save below, which
  // keeps the one of the table.
  expect(ids()).toEqual([table, former]);

  await saveOrder('7', [...paiements]);
  expect(ids()).toEqual([table]);
  expect(readTicket(table)).toMatchObject({ totalTTC: 22.4, paiements: [{ montant: 5 }] });
  expect(JSON.parse(readTicket(table)!.quantitesImprimees!)).toEqual({
    'cafe_8.1': 3,
    'the_8.1': 1,
    'tarte_8.1': 1,
  });
});

test('only what its order doesn’t hold may stay in a cart that has lost it', async () => {
  const cafe = addArticle('cafe', 3.9);
  addItem(cafe, 2);
  const id = await saveOrder('12', [{ montant: 2, modePaiement: { id: 'cash' } }]);
  loadPendingTicketForTable('12');
  // The cart equals its stored order, so nothing goes beyond it.
  expect(beyondOrders(cart(), paiementStore.getSnapshot().paiements)).toEqual({ items: [], paiements: [] });
  addItem(cafe);
  paiementActions.addPaiement({ id: 'new', montant: 1 });
  // Of the three coffees two are stored, so one remains, along with the payment added since.
  expect(beyondOrders(cart(), paiementStore.getSnapshot().paiements)).toMatchObject({
    items: [{ quantity: 1, total: 3.9 }],
    paiements: [{ id: 'new' }],
  });
  // The stored order still has its two coffees, 2 × 3.9: additions to the cart don't reach it
  // before a save.
  expect(readTicket(id)).toMatchObject({ totalTTC: 7.8 });
});
