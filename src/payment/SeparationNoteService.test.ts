/*
 * Splits stored orders into parts, pays them and compares what was sold with what is left on the
 * order. A typical test fills the cart, saves it as an order, loads it back and calls
 * ensurePendingSource, then prepares and pays parts until the order is gone. The cart, the
 * payments and the store are shared by the whole module, so they are reset before each test.
 * Amounts are chosen so that thirds and discounts don't come out even, since the parts must still
 * add up to the bill.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { CartItem } from '../cart/CartItem';
import { paiementActions } from '../cart/paiements/paiementStore';
import { ticketActions } from '../cart/ticketActions';
import { ticketStore } from '../cart/ticketStore';
import { RealmService } from '../data/RealmService';
import { writeSurely } from '../data/writeSurely';
import { MultiCaisseSyncService } from '../mesh/MultiCaisseSyncService';
import { platform } from '../platform/platform';
import { ProductionPrintService } from '../printing/ProductionPrintService';
import { startCart } from '../sale/start/startCart';
import { addArticle } from '../testing/addArticle';
import { changeElsewhere } from '../testing/changeElsewhere';
import { expectConsole } from '../testing/expectConsole';
import { forgetSale } from '../testing/forgetSale';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { loseNextAnswer } from '../testing/loseNextAnswer';
import { saveOrder } from '../testing/saveOrder';
import { readTicket } from '../tickets/readTicket';
import { TicketService } from '../tickets/TicketService';
import { SeparationNoteService } from './SeparationNoteService';
import { remiseDuReste } from './separation/remiseDuReste';
import { TicketFinalizationService } from './TicketFinalizationService';
import { TicketLoadingService } from './TicketLoadingService';

expectConsole('[Imprimante] getImprimanteCaisse');

/**
 * These can be taken off the service because its methods call each other by the service's name and
 * not through `this`.
 */
const { ensurePendingSource, getRemainder, getSeparationConvives, preparePart } = SeparationNoteService;
const { buildConviveParts, explodeLine, buildPartTicket } = SeparationNoteService;
const { addItem, setRemiseGlobale } = ticketActions;
const vat = { tauxTva: 8.1 };
const cart = () => ticketStore.getSnapshot();
/**
 * Open orders are tickets too; termine 1 keeps only those that were sold.
 */
const sales = () => TicketService.getAllTickets().filter(({ termine }) => termine === 1);
/**
 * Shaped as the payment that encaisser takes, so it can also be spread into a whole finalisation.
 */
const cash = (montant: number) => ({ paiements: [{ montant, modePaiement: { id: 'cash' } }] });

let register: TestRegister;
/**
 * Does nothing until a test starts the cart, so the clean-up can call it after any test.
 */
let endCart = () => {};
beforeEach(async () => {
  register = await freshRegister();
  forgetSale();
  // ensurePendingSource awaits the kitchen slips of an order that was stored before; here they end
  // at once and print nothing.
  vi.spyOn(ProductionPrintService, 'printProductionTickets').mockResolvedValue();
});
afterEach(async () => {
  endCart();
  // Put back, or the next test would end a cart that has already ended.
  endCart = () => {};
  vi.restoreAllMocks();
  await register.close();
});

/** Guests share the bill and this one pays. */
function nextGuest(id: string) {
  // Null means that nobody has paid a share yet, so all three guests are still there.
  const { convivesTotal, convivesRestants } = getSeparationConvives(id) ?? {
    convivesTotal: 3,
    convivesRestants: 3,
  };
  // The rest is divided by the guests still to pay, and the first share is taken: a third of the
  // bill, then half of what is left, then everything. Rounding differences are thus carried along
  // and end with the last guest.
  const [part] = buildConviveParts(getRemainder(id).items, convivesRestants);
  // The count handed over is the one that holds after this payment, hence one less.
  return preparePart(id, part!.items, { convivesTotal, convivesRestants: convivesRestants - 1 });
}

/**
 * Three menus at 12.50, one wine at 8 and two coffees at 4.60 make 54.70. Less 10 % that is 49.23,
 * which the cart rounds to 49.25.
 */
async function tableOfThree(): Promise<string> {
  addItem(addArticle('menu', 12.5), 3, null, vat);
  addItem(addArticle('vin', 8), 1, null, vat);
  addItem(addArticle('cafe', 4.6), 2, null, vat);
  setRemiseGlobale({ type: 'pourcentage', valeur: 10, libelle: 'Club' });
  const id = await saveOrder('5');
  // No slips are printed in these tests, so the record of what the kitchen has is written by hand.
  // Its keys join the article's id and its VAT rate.
  RealmService.getRealm().write(() =>
    RealmService.getRealm().createOrUpdate('Ticket', {
      id,
      quantitesImprimees: '{"menu_8.1":3,"vin_8.1":1,"cafe_8.1":2}',
    }),
  );
  // Loaded only after the record was changed: ensurePendingSource finds the order by the id that
  // loading leaves in the cart.
  TicketLoadingService.loadPendingTicketForTable('5');
  return id;
}

test('three guests pay a bill to the last centimes, also when the register ends in between', async () => {
  endCart = startCart();
  const id = await tableOfThree();
  expect(cart().total).toBe(49.25);
  // The cart is saved in the background. The restart has to find the whole bill there, or it
  // wouldn't show that a bill partly paid stays away.
  await vi.waitFor(async () => expect(await platform.keyValue.get('currentTicket')).toContain(cart().cartId));
  expect(await ensurePendingSource()).toBe(id);

  const first = nextGuest(id);
  // A third is 12.50 + 2.65 + 3.05 = 18.20; less its 1.80 of the discount that is 16.40.
  expect(first.total).toBe(16.4);
  // The answer never comes: the page ends while it waits, and the cart was last saved with the whole bill.
  loseNextAnswer({ stored: true });
  // Not awaited, since its answer is lost; the empty catch keeps a late rejection from failing the
  // run.
  first.encaisser(cash(16.4)).catch(() => {});
  endCart();
  // The cart's store belongs to the module and outlasts the restart. With a blank item in it, the
  // empty cart awaited below has to come from the restart.
  ticketStore.dispatch({ type: 'LOAD_TICKET', payload: { items: [{} as CartItem] } });
  await register.restart();
  endCart = startCart();
  await vi.waitFor(() => expect(cart().items).toEqual([]));

  // What is left is 25 + 5.35 + 6.15 = 36.50, less 3.65 is 32.85, and 32.85 + 16.40 is the bill of
  // 49.25. The 10 % has become an amount, so the parts that follow share out what remains of it.
  expect(readTicket(id)).toMatchObject({
    lignes: [{ prixTotal: 25 }, { prixTotal: 5.35 }, { prixTotal: 6.15 }],
    remise: 3.65,
    remiseType: 'montant',
    remiseValeur: 3.65,
    totalTTC: 32.85,
    exporte: false,
  });
  // Stored together with the sale, so the count of guests survives the lost answer as well.
  expect(RealmService.getReadable().find('Configuration', `sepconv_${id}`)).toMatchObject({
    cle: `sep_conv_${id}`,
    valeur: '{"total":3,"restants":2}',
  });

  TicketLoadingService.loadPendingTicketForTable('5');
  expect(await ensurePendingSource()).toBe(id);
  const sendEvent = vi.spyOn(MultiCaisseSyncService, 'sendEvent');
  const paid: number[] = [];
  // The last share takes everything that is left, the order disappears, and readTicket gives null.
  while (readTicket(id)) {
    const guest = nextGuest(id);
    paid.push(guest.total);
    await guest.encaisser(cash(guest.total));
    // After each payment the cart shows the rest of the order, and 0 once there is none.
    expect(cart().total).toBe(readTicket(id)?.totalTTC ?? 0);
  }
  // Together 32.85, the rest to the centime; the odd five centimes fall to the second guest.
  expect(paid).toEqual([16.45, 16.4]);
  // The other registers are told last that the order is gone.
  expect(sendEvent.mock.calls.at(-1)).toMatchObject(['TICKET_DELETED', { id }]);
  expect(sales().map(({ table, totalTTC }) => [table, totalTTC])).toEqual([
    [null, 16.4],
    [null, 16.45],
    [null, 16.4],
  ]);
  expect(RealmService.getReadable().find('Configuration', `sepconv_${id}`)).toBeNull();
  // Only the three sales remain; no paid-off order is left beside them.
  expect(TicketService.getAllTickets()).toHaveLength(3);
});

test('four guests pay for two sweets of one kind what they cost, also when one was sold above its price', async () => {
  const sweet = addArticle('caramel', 0.35);
  // Sold at 0.50 instead of 0.35, so the two sweets are separate lines of one article and cost
  // 0.85 together.
  addItem(sweet, 1, 0.5, vat);
  addItem(sweet, 1, null, vat);
  const id = await saveOrder('5');
  const paid: number[] = [];
  for (let left = 4; left > 0; left--) {
    const [part] = buildConviveParts(getRemainder(id).items, left);
    const guest = preparePart(id, part!.items, { convivesTotal: 4, convivesRestants: left - 1 });
    paid.push(guest.total);
    await guest.encaisser(cash(guest.total));
  }
  // The sum is 0.85 again. Shares differ because each is rounded to five centimes and the next is
  // taken from what is really left.
  expect(paid).toEqual([0.25, 0.2, 0.25, 0.15]);
  expect(readTicket(id)).toBeNull();
});

test('a part that can’t be stored stays on the order; tried again it is paid once', async () => {
  expectConsole('Erreur lors de la sauvegarde du ticket', 'Erreur lors de la finalisation du ticket');
  const id = await tableOfThree();
  ticketActions.setOrderType('takeAway');
  await ensurePendingSource();
  const part = preparePart(id, [getRemainder(id).items[2]!]);
  // Only the first write fails: the replacement puts the real one back before it throws, so the
  // second attempt can be stored.
  const { write } = platform.database;
  platform.database.write = () => {
    platform.database.write = write;
    throw new Error('disk full');
  };
  await expect(part.encaisser(cash(part.total))).rejects.toThrow('disk full');
  // The failed attempt took nothing off the order.
  expect(getRemainder(id).items).toHaveLength(3);
  await part.encaisser(cash(part.total));
  // Paying the prepared part once more adds no sale. The cart's id was read in preparePart, so
  // repeated calls hand in the same one.
  await part.encaisser(cash(part.total));
  // Two coffees cost 9.20, less 10 % is 8.28, rounded to 8.30.
  expect(sales().map(({ totalTTC }) => totalTTC)).toEqual([8.3]);
  expect(getRemainder(id).items).toHaveLength(2);
  // Three menus and one wine are left, and the order type chosen in the cart outlives its
  // reloading.
  expect(cart()).toMatchObject({ itemCount: 4, orderType: 'takeAway' });
});

test('what is paid leaves the record of the kitchen, so that the next round is made', async () => {
  const id = await tableOfThree();
  await ensurePendingSource();
  const sent = () => JSON.parse(readTicket(id)!.quantitesImprimees!);
  await preparePart(id, [getRemainder(id).items[2]!]).encaisser(cash(8.3));
  // Both coffees are paid, so their key is gone; coffees ordered later count as new for the
  // kitchen.
  expect(sent()).toEqual({ 'menu_8.1': 3, 'vin_8.1': 1 });
  for (const n of [3, 2]) {
    // A third of three menus, then half of the two left: one whole menu each time, at 12.50 less
    // 10 %, which is 11.25.
    const [share] = explodeLine(getRemainder(id).items[0]!, n);
    await preparePart(id, [share!]).encaisser(cash(11.25));
  }
  expect(sent()).toEqual({ 'menu_8.1': 1, 'vin_8.1': 1 });
});

test('what another register changes while a part is being paid doesn’t leave the part on the order', async () => {
  const id = await tableOfThree();
  await ensurePendingSource();
  const { items } = getRemainder(id);
  const [menus, wine] = items;
  // Prepared from the order as it is now, before the other register changes it.
  const part = preparePart(id, [{ ...menus!, quantity: 2, total: 25 }, wine!]);
  // Two of the menus are sold, and the wine has a new note.
  changeElsewhere(id, ({ portions: [menu, vin, ...others] }) => ({
    portions: [
      { ...menu!, gone: 2 },
      { ...vin!, dish: { value: { ...vin!.dish!.value, commentaire: 'deux verres' }, count: 1 } },
      ...others,
    ],
  }));
  // One of the three menus is left, so its line is still there.
  expect(readTicket(id)!.lignes.map(({ quantite }) => quantite)).toHaveLength(3);
  await part.encaisser(cash(part.total));
  // The part wanted two menus where one was left: it takes that one and doesn't fail. The wine
  // leaves in spite of its new note, and only the two coffees stay.
  expect(getRemainder(id).items.map(({ itemId, quantity }) => [itemId, quantity])).toEqual([
    [items[2]!.itemId, 2],
  ]);
});

test('what the cart holds beyond its order is stored before the bill is split; with money taken it isn’t split', async () => {
  addItem(addArticle('the', 4), 1, null, vat);
  // The cart has no order behind it yet, so there is nothing that could be split.
  await expect(ensurePendingSource()).rejects.toThrow('Impossible de préparer la séparation de note');
  const id = await saveOrder('1');
  TicketLoadingService.loadPendingTicketForTable('1');
  const before = readTicket(id)!.lignes[0]!.id;
  await ensurePendingSource();
  // An unchanged cart keeps its stored lines, ids included, so parts prepared by line id still
  // find them.
  expect(readTicket(id)!.lignes[0]!.id).toBe(before);

  ticketActions.setItemNote({ articleId: 'the', tauxTva: 8.1, note: 'Citron' });
  addItem(addArticle('tarte', 6), 1, null, vat);
  await ensurePendingSource();
  expect(getRemainder(id).items).toMatchObject([{ commentaire: 'Citron' }, { total: 6 }]);
  // Cart and order have to agree on the ids, as parts find their lines by them.
  expect(cart().items.map(({ itemId }) => itemId)).toEqual(readTicket(id)!.lignes.map((ligne) => ligne.id));

  paiementActions.addPaiement({ montant: 2 });
  await expect(ensurePendingSource()).rejects.toThrow("De l'argent a été encaissé");
  // What a terminal took isn't given back by deleting it here.
  const twint = { modePaiement: { id: 'twint', type: 'autre', tpeEnabled: true }, montant: 2 };
  paiementActions.addPaiement(twint);
  await expect(ensurePendingSource()).rejects.toThrow('Une carte a déjà payé');
  // An unsettled card payment is named before one that has gone through, so the message changes
  // although the earlier payments are still there.
  paiementActions.setAVerifier([twint]);
  await expect(ensurePendingSource()).rejects.toThrow('est à vérifier');
  paiementActions.resetPaiements();
  await saveOrder('1', cash(2).paiements);
  TicketLoadingService.loadPendingTicketForTable('1');
  paiementActions.resetPaiements();
  // Emptying the collected payments isn't enough here: the order itself has 2 recorded. Only
  // taking that payment off lets the bill be split, and then the order has none either.
  await expect(ensurePendingSource()).rejects.toThrow("De l'argent a été encaissé");
  paiementActions.removePaiement(0);
  expect(readTicket(await ensurePendingSource())!.paiements).toEqual([]);
});

test.each([
  ['paid as a whole', () => TicketFinalizationService.finalizeTicket({ ...cart(), ...cash(cart().total) })],
  ['deleted', () => TicketService.deleteTicket(cart().currentPendingTicketId!)],
])('the guests are forgotten when what they left is %s', async (_, end) => {
  const id = await tableOfThree();
  await nextGuest(id).encaisser(cash(16.4));
  expect(getSeparationConvives(id)).toEqual({ convivesTotal: 3, convivesRestants: 2 });
  await end();
  // A count left behind would outlive its order, so it goes with it, whichever way the order ends.
  expect(RealmService.getReadable().find('Configuration', `sepconv_${id}`)).toBeNull();
});

test('shares of refunds, of gifts and of a few centimes add up', async () => {
  addItem(addArticle('menu', 10), 2, null, vat);
  addItem(addArticle('consigne', -5), 1, null, vat);
  // A gift is sold at 3 with a discount of 3: it costs nothing, but its quantity must still be
  // shared out.
  addItem(addArticle('cadeau', 3), 1, 3, { ...vat, remiseDirecte: 3 });
  addItem(addArticle('sachet', 0.1), 1, null, vat);
  addItem(addArticle('cafe', 4.45), 2, null, vat);
  const id = await saveOrder('2');
  TicketLoadingService.loadPendingTicketForTable('2');
  await ensurePendingSource();
  // A quarter of 0.10 rounds down to 0 three times, and the last share gets the whole 0.10.
  expect(explodeLine(getRemainder(id).items[3]!, 4).map(({ total }) => total)).toEqual([0, 0, 0, 0.1]);
  const totals: number[] = [];
  const gifts: number[] = [];
  let coffees = 0;
  while (readTicket(id)) {
    const guest = nextGuest(id);
    await guest.encaisser(cash(guest.total));
    totals.push(guest.total);
    coffees += guest.items.find(({ article }) => article.id === 'cafe')!.quantity;
    gifts.push(guest.items.find(({ article }) => article.id === 'cadeau')!.quantity);
  }
  // 20 - 5 + 0 + 0.10 + 8.90 is 24. The sums are compared closely and not exactly, because thirds
  // and centimes leave traces in floating-point numbers.
  expect(totals.reduce((sum, total) => sum + total)).toBeCloseTo(24, 8);
  expect(coffees).toBeCloseTo(2, 6);
  expect(gifts).toEqual([1 / 3, 1 / 3, 1 / 3].map((part) => expect.closeTo(part, 6)));
});

test('an older order only tells the sum of its discounts: those of its lines aren’t granted twice', async () => {
  addItem(addArticle('menu', 10), 2, null, { ...vat, remiseDirecte: 4 });
  const id = await saveOrder('3');
  const realm = RealmService.getRealm();
  // The line's own discount is 4, and the ticket is given the sum of 5, without saying what kind
  // of discount it is.
  await writeSurely(() => realm.createOrUpdate('Ticket', { id, remise: 5 }));
  const { items, remiseGlobale } = getRemainder(id);
  // 5 in all less the 4 of the line leaves 1 for the order as a whole.
  expect(remiseGlobale).toMatchObject({ type: 'montant', valeur: 1 });
  // Sold above its price: that is no discount.
  const above = {
    remise: 0,
    remiseType: null,
    remiseValeur: null,
    remiseLibelle: null,
    lignes: [{ remise: -1.2 }],
  };
  // The line's -1.20 must not be taken from the sum of 0, which would invent a discount of 1.20.
  expect(remiseDuReste(above)).toBeNull();
  const [half] = explodeLine(items[0]!, 2);
  // Half of two menus at 20 less 4: one menu for 8, with 2 of the line's discount.
  expect(half).toMatchObject({ total: 8, quantity: 1, remise: 2 });
  const part = buildPartTicket({
    partItems: [half!],
    sourceItems: items,
    sourceRemiseGlobale: remiseGlobale,
  });
  // Half of the bill carries half of the order's discount of 1, so 8 becomes 7.50.
  expect(part).toMatchObject({ total: 7.5, montantRemise: 0.5 });
});
