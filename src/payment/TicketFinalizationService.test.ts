/*
 * Turns carts into sales and stored orders, then reads back the tickets, the drawer and the
 * payments. Several tests end the register in the middle of something and start it again, to show
 * that a sale or money taken counts exactly once. For that they wait until the cart is saved, end
 * it, wipe what the module still holds in memory, and only then restart. What the screen would
 * send is built from the cart by ofCart for a sale, or by enAttente for an order that stays open.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { PaymentEntry } from '../cart/paiements/PaymentEntry';
import { paiementActions, paiementStore } from '../cart/paiements/paiementStore';
import { ticketActions } from '../cart/ticketActions';
import { ticketStore } from '../cart/ticketStore';
import { CashSessionService } from '../cash_session/CashSessionService';
import { RealmService } from '../data/RealmService';
import { saveRealmConfig } from '../data/saveRealmConfig';
import { platform } from '../platform/platform';
import { TicketPrintService } from '../printing/TicketPrintService';
import { startCart } from '../sale/start/startCart';
import { addArticle } from '../testing/addArticle';
import { addMode } from '../testing/addMode';
import { expectConsole } from '../testing/expectConsole';
import { forgetSale } from '../testing/forgetSale';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { loseNextAnswer } from '../testing/loseNextAnswer';
import { saveOrder } from '../testing/saveOrder';
import { sellElsewhere } from '../testing/sellElsewhere';
import { prixDeLigne } from '../tickets/prixDeLigne';
import { readTicket } from '../tickets/readTicket';
import { TicketService } from '../tickets/TicketService';
import { tiroir } from '../tickets/tiroir/tiroir';
import type { Finalisation } from './finalising/Finalisation';
import { TicketFinalizationService } from './TicketFinalizationService';
import { TicketLoadingService } from './TicketLoadingService';

expectConsole('Erreur lors du chargement du ticket');

const { finalizeTicket, finalizeTicketWithSinglePayment, attendreImpressions } = TicketFinalizationService;

let register: TestRegister;
let endCart = () => {};
beforeEach(async () => {
  register = await freshRegister();
  forgetSale();
  // Sales are numbered by this register code: 3 gives numbers that start with 03.
  saveRealmConfig('code_caisse', '3');
  // No guest pays by this one any more.
  addMode('former', 'especes', false);
  addMode('cash', 'especes');
});
afterEach(async () => {
  endCart();
  endCart = () => {};
  // One test replaces the timers; closing the register and the tests that follow need the real
  // ones.
  vi.useRealTimers();
  vi.restoreAllMocks();
  await register.close();
});

/**
 * A single entry that names its mode by id alone, without a type.
 */
const cash = (montant: number): PaymentEntry => ({ montant, modePaiement: { id: 'cash' } });

/** What the payment dialog asks for the cart as it stands. */
function ofCart(more: Partial<Finalisation> = {}): Finalisation {
  const { items, total, tax, subtotal, cartId, currentPendingTicketId, montantRemise, note } =
    ticketStore.getSnapshot();
  const cart = { items, total, tax, subtotal, cartId, currentPendingTicketId, montantRemise, note };
  // Paid in full with cash by default; `more` comes last, so a test can replace the payments or
  // any other field.
  return { ...cart, paiements: [cash(total)], ...more };
}

/**
 * With register 0 and no payments the cart is stored as an open order and not sold.
 */
const enAttente = (more: Partial<Finalisation> = {}) => ofCart({ caisseId: 0, paiements: [], ...more });
const tickets = () => RealmService.getReadable().all('Ticket').toArray();
/**
 * Undefined while no session is open, which differs from 0, an open drawer without sales.
 */
const takings = () => CashSessionService.getSessionOuverte()?.fonds[0]?.cumulVentes;

/**
 * Two burgers with cheese: (14.50 + 1.50) × 2 = 32. The option has a VAT rate of its own.
 */
function burgers(): void {
  const fromage = { libelle: 'FROMAGE', prixUnitaire: 1.5, quantite: 1, tauxTva: 2.6 };
  const article = { id: 'burger', nom: 'Burger', prix: 14.5, sousArticles: [fromage] };
  ticketStore.dispatch({ type: 'ADD_ITEM', payload: { article, quantity: 2, tauxTva: 8.1 } });
}

test('a cart with options and a discount becomes a sale to the centime, and its cash lies in the drawer', async () => {
  // Opened before the sale, since a sale counts in the session that is open when it is made.
  await CashSessionService.ouvrirSession({ fondsParDevise: { CHF: { montant: 100 } } });
  const printed = vi.spyOn(TicketPrintService, 'printTicket');
  burgers();
  ticketActions.addItem({ id: 'eau', nom: 'Eau minerale', prix: 4.35 }, 3, null, { tauxTva: 2.6 });
  ticketActions.setRemiseGlobale({ type: 'pourcentage', valeur: 7, libelle: '7 %' });
  // The store works out the change and needs the total for it: 50 - 41.90 = 8.10.
  paiementActions.setMontantTotal(ticketStore.getSnapshot().total);
  paiementActions.addPaiement(cash(50));
  const { paiements, renduMonnaie } = paiementStore.getSnapshot();

  const { id, numero } = await finalizeTicket(ofCart({ paiements, renduMonnaie }));

  expect(numero).toBe('03-0001');
  const ticket = readTicket(id)!;
  // 32 + 13.05 = 45.05. 7 % of that is 3.15, which leaves 41.90. The VAT is taken out of the line
  // prices: 29 at 8.1 % holds 2.173, the cheese 0.076 and the water 0.331, together 2.58. The
  // change is stored as a payment of its own with a negative amount.
  expect(ticket).toMatchObject({
    totalTTC: 41.9,
    totalHT: 45.05,
    remise: 3.15,
    remiseType: null,
    totalTVA: expect.closeTo(2.5797, 4),
    codecaisse: 3,
    termine: 1,
    caissier: 'Vendeur',
    sessionCaisseId: CashSessionService.getSessionOuverte()!.id,
    lignes: [
      {
        prixUnitaire: 14.5,
        prixTotal: 32,
        montantTVA: expect.closeTo(2.249, 4),
        sousArticles: [{ libelle: 'FROMAGE', tauxTVA: 2.6, montantTTC: 3 }],
      },
      { prixUnitaire: 4.35, prixTotal: 13.05 },
    ],
    paiements: [
      { montant: 50, typePaiement: 'normal', modePaiementId: 'cash' },
      { montant: -8.1, typePaiement: 'retour', modePaiementId: 'cash' },
    ],
  });
  // The 50 taken and the 8.10 given back, without the 100 the drawer was opened with.
  expect(takings()).toBeCloseTo(41.9, 10);
  // A receipt is printed after the sale has been returned, so the test waits for it before it
  // looks.
  await attendreImpressions();
  expect(printed).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ id, numero: '03-0001' }));
});

test.each([
  ['stored, the cart is empty', true],
  ['not stored, the cart is back', false],
])('the register ends in the middle of a payment: when the sale was %s', async (_, isStored) => {
  await CashSessionService.ouvrirSession({ fondsParDevise: { CHF: { montant: 100 } } });
  endCart = startCart();
  burgers();
  // Until the cart is saved, a restart would have nothing to bring back.
  await vi.waitFor(async () => expect(await platform.keyValue.get('currentTicket')).toContain('burger'));
  // The answer never comes: the page ends while it waits.
  loseNextAnswer({ stored: isStored });
  // Its answer won't come before the restart, so it isn't awaited; the catch takes the rejection
  // that may follow.
  finalizeTicket(ofCart()).catch(() => {});
  endCart();
  // Empties the cart in memory: what shows up after the restart has been read from storage.
  ticketStore.dispatch({ type: 'LOAD_TICKET', payload: {} });

  await register.restart();
  endCart = startCart();
  await vi.waitFor(() => expect(ticketStore.getSnapshot().hasItems).toBe(!isStored));
  expect(tickets().length).toBe(isStored ? 1 : 0);
  // Sale and takings are stored together or not at all: one ticket with 32, or none with 0.
  expect(takings()).toBe(isStored ? 32 : 0);

  // What has come back can be sold, once.
  if (isStored) return;
  await finalizeTicket(ofCart());
  // finalizeTicket leaves the cart as it is, so this hands in the same cart id again. It gives
  // neither a second ticket nor a second 32 in the drawer.
  await finalizeTicket(ofCart());
  expect(tickets().length).toBe(1);
  expect(takings()).toBe(32);
});

test('a sale whose answer was lost is a sale as soon as the device says so', async () => {
  expectConsole('Erreur lors de la sauvegarde du ticket', 'Erreur lors de la finalisation du ticket');
  burgers();
  loseNextAnswer({ stored: true });
  // Kept as a promise: it settles only once init has read again what the device really holds.
  const sale = finalizeTicket(ofCart());
  await RealmService.init();
  expect(await sale).toMatchObject({ numero: '03-0001' });

  // A new cart, or the second attempt would count as the sale that was just stored.
  ticketActions.clearCart();
  burgers();
  loseNextAnswer({ stored: false });
  const refused = finalizeTicket(ofCart());
  // The expectation is attached before init runs, so the rejection already has a handler when it
  // comes.
  await Promise.all([expect(refused).rejects.toThrow(), RealmService.init()]);
  expect(tickets().length).toBe(1);
});

test('an order that is saved and paid stays one ticket, and its slips name the table', async () => {
  burgers();
  const saved = await finalizeTicket(enAttente({ tableNumber: '12' }));
  // An open order gets a number under 00 and isn't finished; the register's own number comes with
  // the sale.
  expect(saved).toMatchObject({ numero: '00-0001', codecaisse: 0, termine: 0 });
  // Ties the cart to the stored order, so the next calls change that ticket and create no new one.
  ticketActions.setCurrentPendingTicketId(saved.id);
  await finalizeTicket(enAttente({ renduMonnaie: 5 }));
  // Change without any payment leaves no entry behind.
  expect(readTicket(saved.id)!.paiements).toEqual([]);

  // ofCart names no table: the 12 comes from the stored order, which keeps its id but gets a sale
  // number.
  expect(await finalizeTicket(ofCart())).toMatchObject({ id: saved.id, numero: '03-0001', table: '12' });
  expect(tickets().length).toBe(1);
});

test('an order that another register has sold meanwhile stays sold, and the kitchen isn’t told twice', async () => {
  const realm = RealmService.getRealm();
  ticketActions.addItem(addArticle('burger', 16), 2, null, { tauxTva: 8.1 });
  const id = await saveOrder('12');
  const quantitesImprimees = '{"burger_8.1":2}';
  realm.write(() => realm.createOrUpdate('Ticket', { id, quantitesImprimees }));
  TicketLoadingService.loadPendingTicketForTable('12');
  // Sold elsewhere only after the cart was loaded, so the cart still points to an order that is no
  // longer open.
  realm.write(() => realm.createOrUpdate('Ticket', { id, numero: '01-0007', codecaisse: 1, termine: 1 }));

  const sale = await finalizeTicket(ofCart());
  // The cart becomes a sale of its own, with a new id and the order's table.
  expect(sale).toMatchObject({ numero: '03-0001', table: '12' });
  expect(TicketService.getTicketById(id)).toMatchObject({ numero: '01-0007', codecaisse: 1 });
  // The new sale takes over what the kitchen already has, so the two burgers don't count as new
  // dishes.
  expect(TicketService.getTicketById(sale.id)!.quantitesImprimees).toBe(quantitesImprimees);
});

test.each([
  ['is paid', 1],
  ['is saved', 0],
])(
  'what has paid the sale of another register stays there when a cart that showed it %s',
  async (_, caisseId) => {
    ticketActions.addItem(addArticle('menu', 20));
    const id = await saveOrder('12', [cash(5)]);
    TicketLoadingService.loadPendingTicketForTable('12');
    ticketActions.addItem(addArticle('cafe', 4));
    // From here on the order is a sale of another register, while this cart still shows its 5 as
    // paid.
    sellElsewhere(id);
    const { paiements } = paiementStore.getSnapshot();
    const stored = await finalizeTicket(ofCart({ caisseId, paiements: [...paiements, cash(3)] }));
    const paid = [id, stored.id].map((each) => readTicket(each)!.paiements.map(({ montant }) => montant));
    // The 5 stays with the other sale, and the new ticket gets only the 3 taken here. Stored on
    // both, it would count twice.
    expect(paid).toEqual([[5], [3]]);
  },
);

test('money recorded on an order survives a restart, with the receipts of its card', async () => {
  endCart = startCart();
  burgers();
  const card: PaymentEntry = {
    montant: 10,
    modePaiement: { id: 'card' },
    receiptClient: { lines: ['MERCI'] },
    zaziveDorTransactionId: 'T-1',
    zaziveDorIdempotentUuid: ' key ',
    timestamp: '2025-03-12T10:00:00.000Z',
  };
  const { id } = await finalizeTicket(enAttente({ paiements: [card] }));
  await vi.waitFor(async () => expect(await platform.keyValue.get('currentTicket')).toContain('burger'));
  endCart();
  // Wiped from memory, so the amount awaited below has to come from storage.
  paiementActions.resetPaiements();

  await register.restart();
  endCart = startCart();
  // 32 less the 10 already paid by card.
  await vi.waitFor(() => expect(paiementStore.getSnapshot().montantRestant).toBe(22));
  const { paiements } = paiementStore.getSnapshot();
  await finalizeTicket(ofCart({ paiements: [...paiements, cash(22)] }));
  // The card's receipt is stored below its payment: the receipt's lines as JSON text, the key
  // without the blanks around it, and the time as a date.
  expect(readTicket(id)!.paiements).toMatchObject([
    {
      montant: 10,
      modePaiementId: 'card',
      recusCB: [
        {
          receiptClient: '{"lines":["MERCI"]}',
          applicationLabel: 'YAVIN_IDEMP:key',
          paymentSolutionReference: 'T-1',
          timestamp: new Date('2025-03-12T10:00:00.000Z'),
        },
      ],
    },
    { montant: 22 },
  ]);
});

test('money outlives the page that has taken it, and counts once, whether an order has it by then or not', async () => {
  // Ends the cart first, so that wiping the memory isn't saved as a change; then restarts, waits
  // for the 32 and gives what is left to pay.
  const restart = async () => {
    endCart();
    forgetSale();
    await register.restart();
    endCart = startCart();
    await vi.waitFor(() => expect(ticketStore.getSnapshot().total).toBe(32));
    return paiementStore.getSnapshot().montantRestant;
  };
  endCart = startCart();
  burgers();
  paiementActions.addPaiement(cash(15));
  paiementActions.addPaiement(cash(5));
  await vi.waitFor(async () => expect(await platform.keyValue.get('currentTicket')).toContain('burger'));
  // 15 and 5 are paid, which leaves 12.
  expect(await restart()).toBe(12);

  // The register ends before the cart is emptied.
  await finalizeTicket(enAttente({ paiements: paiementStore.getSnapshot().paiements }));
  // Saved cart and stored order both know the 20 by now. Counted twice, it would leave -8 instead
  // of 12.
  expect(await restart()).toBe(12);
  paiementActions.removePaiement(1);
  // The answer isn't used; awaiting it puts a turn of the key-value storage between the removal
  // and the restart.
  await platform.keyValue.get('currentTicket');
  // The 5 was taken off and stays off, although the stored order still has it: 32 - 15 = 17.
  expect(await restart()).toBe(17);
});

test('orders that were brought together keep the money of both through a restart', async () => {
  const { loadPendingTicketWithoutTable, mergeCartWithPendingTicket } = TicketLoadingService;
  const ordered = (montant: number) => {
    ticketActions.addItem(addArticle(`dish ${montant}`, 20));
    return saveOrder(null, [cash(montant)]);
  };
  const [one, other] = [await ordered(5), await ordered(2)];
  endCart = startCart();
  loadPendingTicketWithoutTable(one);
  mergeCartWithPendingTicket(other);
  // The saved cart has to name the order that was merged into the other, or after the restart
  // nobody would know that it must go.
  await vi.waitFor(async () => expect(await platform.keyValue.get('currentTicket')).toContain(one));
  endCart();
  forgetSale();

  await register.restart();
  endCart = startCart();
  await vi.waitFor(() => expect(ticketStore.getSnapshot().total).toBe(40));
  await finalizeTicket(enAttente({ paiements: paiementStore.getSnapshot().paiements }));
  // One ticket is left, the order that was merged into; the other one is gone.
  expect(tickets().map(({ id }) => id)).toEqual([other]);
  // Its own 2 comes first, then the 5 brought along.
  expect(readTicket(other)!.paiements.map(({ montant }) => montant)).toEqual([2, 5]);
});

test('a drawer that can’t be counted keeps no sale from being stored, and no sale is cancelled past it', async () => {
  expectConsole('Rattachement du ticket a la session de caisse impossible', "l'annulation du ticket");
  await CashSessionService.ouvrirSession({ fondsParDevise: { CHF: { montant: 100 } } });
  // Counting the drawer fails from here on, for the sale as well as for its cancellation.
  vi.spyOn(tiroir, 'compter').mockImplementation(() => {
    throw new Error('damaged');
  });
  burgers();
  const { id } = await finalizeTicket(ofCart({ paiements: [cash(32)] }));
  // The guest has paid, so the sale is stored even without its entry in the drawer.
  expect(readTicket(id)).toMatchObject({ numero: '03-0001', termine: 1 });
  // A cancellation gives money back and can wait, so it is refused as a whole and the ticket stays
  // as it was.
  expect(await TicketService.cancelTicket(id, 'Erreur')).toBe(false);
  expect(readTicket(id)!.annule).toBeFalsy();
});

test('a receipt that hangs keeps no other one waiting, and is left behind in the end', async () => {
  expectConsole("Erreur lors de l'impression de la vente");
  // Only the timeouts are replaced; promises and the storage run on as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const done: string[] = [];
  vi.spyOn(TicketPrintService, 'printTicket').mockImplementation(async ({ numero }) => {
    done.push(`receipt ${numero}`);
    // The first receipt never ends, the later ones end at once.
    return numero === '03-0001' ? new Promise<boolean>(() => {}) : true;
  });
  const modePaiement = { id: 'cash', type: 'especes' };
  const sell = async () => {
    burgers();
    await finalizeTicketWithSinglePayment({ ...ofCart(), modePaiement });
    // The next sale needs a new cart, as the same one would give the same ticket again.
    await ticketActions.clearCart();
  };
  await sell();
  await sell();
  // With printing switched off the third sale leaves no receipt in the list.
  saveRealmConfig('auto_print_ticket', 'false');
  await sell();
  expect(done).toEqual(['receipt 03-0001', 'receipt 03-0002']);
  // After 30 seconds the hanging receipt has been given up; otherwise the wait below would never
  // end.
  await vi.advanceTimersByTimeAsync(30_000);
  await attendreImpressions();
});

test('what a unit of a stored line cost is read back, whatever discount or price it was sold at', async () => {
  // Two pieces of cheese: a burger with its options costs 14.50 + 3 = 17.50.
  const fromage = { libelle: 'FROMAGE', prixUnitaire: 1.5, quantite: 2 };
  const article = { id: 'burger', prix: 14.5, sousArticles: [fromage] };
  ticketActions.addItem(article, 2);
  ticketActions.addItem(article, 3, null, { remiseDirecte: 5 });
  ticketActions.addItem(article, 1, 20, { tauxTva: 2.6 });
  // The article itself costs nothing, so the 3 for the cheese is its whole regular price, against
  // 9 asked.
  ticketActions.addItem({ ...article, prix: 0 }, 2, 9);
  ticketActions.addItem({ id: 'bonbon', prix: 0.33 }, 1);
  const { id } = await finalizeTicket(ofCart());
  const { lignes } = readTicket(id)!;
  // A price above the regular one is stored as a negative discount for the whole line: 17.50 - 20
  // = -2.50, and (3 - 9) × 2 = -12.
  expect(lignes.map(({ remise }) => remise)).toEqual([0, 5, -2.5, -12, 0]);
  // The prices of a unit are worked back from the stored line and must match the cart, apart from
  // traces of floating-point division.
  expect(lignes.map(prixDeLigne)).toEqual(
    ticketStore.getSnapshot().items.map(({ prixUnitaireBase, prixUnitaire }) => ({
      prixUnitaireBase: expect.closeTo(prixUnitaireBase, 8),
      prixUnitaire: expect.closeTo(prixUnitaire, 8),
    })),
  );
});
