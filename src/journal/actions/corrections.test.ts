/*
 * Checks that the cash expected in the drawer stays right when stored sales and advances are
 * cancelled, reactivated, reopened, deleted or moved to another payment mode, also after the
 * session that took the money was closed. The helpers go through the real services on a test
 * register made anew for each test, and the results are mostly read as the pair of CHF and EUR due
 * in the open session. Cart and payments are stores shared by the whole module, so they are
 * emptied around each test. The last tests check foreign cash, the price of a reopened sale and
 * payments whose mode has changed its type.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { paiementActions, paiementStore } from '../../cart/paiements/paiementStore';
import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import { CashSessionService } from '../../cash_session/CashSessionService';
import { calculerTheorique } from '../../cash_session/calculTiroir';
import { DeviseService } from '../../data/money/DeviseService';
import { QL_DEFAULT_IDS } from '../../data/QL_DEFAULT_IDS';
import { RealmService } from '../../data/RealmService';
import { followOrders } from '../../payment/moves/followOrders';
import { TicketFinalizationService } from '../../payment/TicketFinalizationService';
import { TicketLoadingService } from '../../payment/TicketLoadingService';
import { ModePaiementService } from '../../payment_modes/ModePaiementService';
import { quitterTablePerdue } from '../../sale/table/quitterTablePerdue';
import { addArticle } from '../../testing/addArticle';
import { forgetSale } from '../../testing/forgetSale';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { saveOrder } from '../../testing/saveOrder';
import { sellElsewhere } from '../../testing/sellElsewhere';
import { supprimerCommande } from '../../ticket_panel/line/supprimerCommande';
import { readTicket } from '../../tickets/readTicket';
import { TicketService } from '../../tickets/TicketService';
import { TpeRefundService } from '../refund/TpeRefundService';
import { cancelSale } from './cancelSale';
import { cardMoney } from './cardMoney';
import { reopenSale } from './reopenSale';

const { modeEspeces, modeCarte } = QL_DEFAULT_IDS;
const { especesDeVente, fermerSession, getSessionOuverte, ouvrirSession } = CashSessionService;

let register: TestRegister;
// The default modes have to be there before anything is sold, since the tests pay by their fixed
// ids.
beforeEach(async () => {
  register = await freshRegister();
  forgetSale();
  await ModePaiementService.ensureOfflineDefaultPaymentModes();
});
// The order matters: printing started by a sale has to end before the register under it is closed.
afterEach(async () => {
  await TicketFinalizationService.attendreImpressions();
  forgetSale();
  await register.close();
});

/**
 * Both currencies are opened, the euros at zero, which is why due gives two numbers.
 */
const open = (montant: number) =>
  ouvrirSession({ fondsParDevise: { CHF: { montant }, EUR: { montant: 0 } } });
/**
 * What should lie in the drawer of the open session, as CHF and then EUR. It needs an open session
 * and throws without one.
 */
const due = () => getSessionOuverte()!.fonds.map((fond) => calculerTheorique(fond, []));
/**
 * Takes the way of the journal, with the refund step before the cancellation, instead of calling
 * the ticket service directly.
 */
const cancel = (id: string) => cancelSale(id, { motif: 'Erreur', onStatus: () => {} });

/** Sells the cart, else a dish of this much. */
async function sell(total: number, given: object = {}, renduMonnaie = 0): Promise<string> {
  // A cart that the test has filled itself is sold as it is; only an empty one gets a dish.
  if (!ticketStore.getSnapshot().hasItems) ticketActions.addItem(addArticle(`plat ${total}`, total));
  // What is given comes last and so overrides the amount and the cash mode: a total of 32.5 with a
  // montant of 50 is stored as a payment of 50, with the change passed separately.
  const paiements = [{ montant: total, modePaiement: { id: modeEspeces }, ...given }];
  const { id } = await TicketFinalizationService.finalizeTicket({
    ...ticketStore.getSnapshot(),
    paiements,
    renduMonnaie,
  });
  // Without this, the next call would find items and sell the old cart again.
  ticketActions.clearCart();
  return id;
}

/**
 * Moves the first payment only, which is enough for sales paid in one go.
 */
const moveTo = (ticketId: string, newModePaiementId: string) => {
  const paiementId = readTicket(ticketId)!.paiements[0]!.id;
  return TicketService.changeTicketPaymentMode({ ticketId, paiementId, newModePaiementId });
};

test('the drawer follows what is corrected of a sale', async () => {
  await open(100);
  const first = await sell(32.5, { montant: 50 }, 17.5);
  // 100 at the opening, plus 50 received, less 17.5 of change.
  expect(due()).toEqual([132.5, 0]);
  expect(especesDeVente(readTicket(first)!)).toEqual([['CHF', 32.5]]);
  await moveTo(first, modeCarte);
  expect(due()).toEqual([100, 0]);
  // A card gives no change: the payment shrinks from 50 to the 32.5 owed, and the line of the
  // change stays with 0.
  expect(readTicket(first)!.paiements).toMatchObject([
    { montant: 32.5, modePaiementId: modeCarte },
    { montant: 0 },
  ]);

  const sale = await sell(20);
  await cancel(sale);
  expect(due()).toEqual([100, 0]);
  await TicketService.reactivateTicket(sale);
  expect(due()).toEqual([120, 0]);
  await fermerSession({ comptages: {} });
  await open(120);
  // Cancelled by mistake.
  await cancel(sale);
  await TicketService.reactivateTicket(sale);
  // The closed session had counted it.
  await moveTo(sale, modeCarte);
  // The 20 were counted with the closed session and are part of the 120 this one opened with, so a
  // correction of the mode takes nothing out now.
  expect(due()).toEqual([120, 0]);
  await moveTo(sale, modeEspeces);
  await cancel(sale);
  // This time cash really goes back to the guest, out of the drawer that is open: 120 less 20.
  expect(due()).toEqual([100, 0]);
  await reopenSale(await sell(7));
  expect(due()).toEqual([100, 0]);
});

test('the money of a sale that comes back lies in the drawer of then, and leaves it when it was no cash', async () => {
  await open(100);
  const sale = await sell(20);
  await cancel(sale);
  await fermerSession({ comptages: {} });
  await open(100);
  await TicketService.reactivateTicket(sale);
  // The sale was taken and cancelled in the session before, but its money comes back in this one:
  // 100 plus 20.
  expect(due()).toEqual([120, 0]);
  await moveTo(sale, modeCarte);
  // Unlike a sale that a closed session has counted, these 20 were booked into the open drawer, so
  // the move to the card takes them out again.
  expect(due()).toEqual([100, 0]);
});

test('a payment in advance counts when it is taken, and what is given back when it goes', async () => {
  const order = async (...montants: number[]) => {
    ticketActions.addItem(addArticle('menu', 60));
    return saveOrder(
      'T1',
      montants.map((montant) => ({ montant, modePaiementId: modeEspeces })),
    );
  };
  const reopen = () => TicketLoadingService.loadPendingTicketForTable('T1')!;
  await open(100);
  await order(20);
  // The advance counts at once, though the order is not sold yet.
  expect(due()).toEqual([120, 0]);
  // The table is stored once more.
  reopen();
  ticketActions.setNote('Anniversaire');
  await saveOrder('T1', paiementStore.getSnapshot().paiements);
  // Storing the order again with the same payment must not count its 20 twice.
  expect(due()).toEqual([120, 0]);
  await fermerSession({ comptages: {} });

  await open(100);
  reopen();
  const { paiements } = paiementStore.getSnapshot();
  const { id } = await TicketFinalizationService.finalizeTicket({
    ...ticketStore.getSnapshot(),
    paiements: [...paiements, { montant: 50, modePaiementId: modeEspeces }],
    renduMonnaie: 10,
  });
  forgetSale();
  // Only the rest counts here: 100 plus 50 less 10 of change. The 20 paid in advance belong to the
  // session before.
  expect(due()).toEqual([140, 0]);
  // Finds a payment by the amount it has now, so a payment that shrank has to be asked for by its
  // new amount.
  const move = (paid: number, newModePaiementId: string) => {
    const paiementId = readTicket(id)!.paiements.find(({ montant }) => montant === paid)!.id;
    return TicketService.changeTicketPaymentMode({ ticketId: id, paiementId, newModePaiementId });
  };
  // Nobody gave change from the cash of the evening before.
  await move(50, modeCarte);
  // The 50 leave together with the 10 of change, 140 less 40. The payment is now worth 40, which
  // is what the next move looks for.
  expect(due()).toEqual([100, 0]);
  await move(40, modeEspeces);
  expect(due()).toEqual([140, 0]);
  // The closed session had counted them.
  await move(20, modeCarte);
  expect(due()).toEqual([140, 0]);
  await cancel(id);
  // Only the 40 still booked as cash are given back; the 20 are under the card mode by now.
  expect(due()).toEqual([100, 0]);

  // One payment is taken off, then the order is deleted.
  await order(20, 5);
  reopen();
  const [first] = paiementStore.getSnapshot().paiements;
  await saveOrder('T1', [first!]);
  // Both advances made 125; the 5 taken off have left the drawer.
  expect(due()).toEqual([120, 0]);
  await TicketService.deleteTicket(TicketLoadingService.findPendingTicketForTable('T1')!.id);
  expect(due()).toEqual([100, 0]);
});

test('an advance that was given back leaves the drawer of then, and its cart makes way for nothing before', async () => {
  await open(100);
  ticketActions.addItem(addArticle('gâteau', 45));
  await saveOrder('T1', [{ montant: 15, modePaiementId: modeEspeces }]);
  const sale = await sell(7);
  await fermerSession({ comptages: {} });
  await open(100);
  TicketLoadingService.loadPendingTicketForTable('T1');
  // Takes the advance of 15 off in the cart only; the stored order still has it, so the cart now
  // holds a repayment that is not booked yet.
  paiementActions.removePaiement(0);
  await expect(reopenSale(sale)).rejects.toThrow('Un paiement du panier en cours a été supprimé');
  expect(await supprimerCommande()).toBe(true);
  // The 15 came in during the closed session but are handed back from this drawer: 100 less 15.
  // The refused reopening has changed nothing.
  expect(due()).toEqual([85, 0]);
});

test.each([
  ['loses its table', () => quitterTablePerdue('T1'), []],
  [
    'was sold elsewhere',
    (id: string) => {
      // The order is first marked as sold by another register, then followOrders lets this one
      // take notice.
      sellElsewhere(id);
      return followOrders();
    },
    [{ montant: 15 }],
  ],
])('an advance that was given back leaves the drawer also when its order %s', async (_, leave, left) => {
  await open(100);
  ticketActions.addItem(addArticle('gâteau', 45));
  const id = await saveOrder('T1', [{ montant: 15, modePaiementId: modeEspeces }]);
  TicketLoadingService.loadPendingTicketForTable('T1');
  paiementActions.removePaiement(0);
  // 100 plus 15: removing the payment in the cart books nothing by itself.
  expect(due()).toEqual([115, 0]);
  await leave(id);
  expect(due()).toEqual([100, 0]);
  // The lost table leaves no payment on the order, while the order sold elsewhere keeps its stored
  // 15, although the drawer has given them back in both cases.
  expect(readTicket(id)!.paiements).toMatchObject(left);
  expect(ticketStore.getSnapshot().hasItems).toBe(false);
});

test('of payments that earlier versions have stored, each counts once', async () => {
  /** Earlier versions noted no session on a payment, and counted those of an order with its sale. */
  const age = (id: string, counted = 0) => {
    // Writes to the database directly, since the services would note the session again. What is
    // passed as counted comes off each CHF fund, to undo what storing the advance has just added.
    const realm = RealmService.getRealm();
    realm.write(() => {
      for (const paiement of realm.find('Ticket', id)!.paiements) paiement.sessionCaisseId = null;
      for (const fond of realm.all('FondDevise').where({ codeDevise: 'CHF' })) fond.cumulVentes -= counted;
    });
  };
  const advance = async (table: string) => {
    ticketActions.addItem(addArticle('menu', 60));
    return saveOrder(table, [{ montant: 20, modePaiementId: modeEspeces }]);
  };
  const payRest = async (table: string) => {
    TicketLoadingService.loadPendingTicketForTable(table);
    const paiements = [
      ...paiementStore.getSnapshot().paiements,
      { montant: 40, modePaiementId: modeEspeces },
    ];
    await TicketFinalizationService.finalizeTicket({ ...ticketStore.getSnapshot(), paiements });
    forgetSale();
  };
  age(await advance('T1'));
  await open(100);
  // It lay in the drawer when that was counted.
  await payRest('T1');
  // The advance was already part of the 100 counted at the opening, so only the 40 are new.
  expect(due()).toEqual([140, 0]);
  age(await advance('T2'), 20);
  await payRest('T2');
  // Here the 20 came in after the opening and were not counted yet, so the sale adds the full 60
  // to the 140.
  expect(due()).toEqual([200, 0]);
  const given = await advance('T3');
  age(given, 20);
  await TicketService.deleteTicket(given);
  // Storing added 20 and ageing took them off again, so deleting the order must not subtract them
  // a second time.
  expect(due()).toEqual([200, 0]);
  const sale = await sell(30);
  age(sale);
  await moveTo(sale, modeCarte);
  // The sale had raised the drawer to 230 and, without a noted session, still gives its 30 back.
  expect(due()).toEqual([200, 0]);
});

test('foreign cash that was none is worth what it paid', async () => {
  await open(100);
  DeviseService.createDevise({ code: 'EUR', libelle: 'Euro', symbole: '€', tauxChange: 0.95 });
  const euros = ModePaiementService.createModePaiement({
    libelle: 'Euros',
    type: 'especes_devise',
    devise: 'EUR',
  }).id;
  // 30 euros at 0.95 pay exactly the 28.5 of the sale.
  const given = { modePaiement: { id: euros }, devise: 'EUR', montantDevise: 30, tauxChange: 0.95 };
  const sale = await sell(28.5, given);
  expect(due()).toEqual([100, 30]);
  await moveTo(sale, modeCarte);
  expect(due()).toEqual([100, 0]);
  // Under the card mode the currency and the foreign amount are cleared, and the 28.5 that the
  // sale was owed remain.
  expect(readTicket(sale)!.paiements).toMatchObject([{ montant: 28.5, devise: null, montantDevise: null }]);
  await moveTo(sale, euros);
  // Back under the euro mode, the foreign amount is worked out anew: 28.5 divided by 0.95 gives
  // 30.
  expect(due()).toEqual([100, 30]);
});

test('a reopened sale costs what it did, also with a discount on the whole and at other prices than today’s', async () => {
  const plat = addArticle('plat', 22);
  ticketActions.addItem(plat, 1, null, { tauxTva: 2.6 });
  ticketActions.setNote('Sans sel');
  // 10 percent off 22 gives the 19.8 the sale is paid with.
  ticketActions.setRemiseGlobale({ type: 'pourcentage', valeur: 10, libelle: 'Club' });
  const sale = await sell(19.8);
  // The dish is set up again at 30; the reopened line has to keep its 22.
  addArticle('plat', 30);
  await reopenSale(sale);
  const cart = ticketStore.getSnapshot();
  expect(cart).toMatchObject({ total: 19.8, note: 'Sans sel', currentPendingTicketId: null });
  // The line keeps its full price and its own tax rate; the discount stays on the whole and is not
  // worked into the line.
  expect(cart.items).toMatchObject([{ tauxTva: 2.6, total: 22 }]);
});

test('a payment stays what it was when its mode becomes another one', async () => {
  await open(100);
  const bon = { libelle: 'Bon', type: 'autre' };
  const mode = ModePaiementService.createModePaiement(bon).id;
  const voucher = await sell(8.5, { modePaiement: { id: mode } });
  ticketActions.addItem(addArticle('menu', 60));
  const order = await saveOrder('T1', [{ montant: 20, modePaiementId: mode }]);
  const terminal = { tpeEnabled: true, tpeType: 'worldline_tim' };
  // The mode now stands for a card at a terminal, but the 8.5 were taken as a voucher, so the
  // checks below expect nothing to refund.
  ModePaiementService.updateModePaiement(mode, { ...bon, type: 'carte', ...terminal });
  expect(TpeRefundService.getRefundableAmountCents(readTicket(voucher)!)).toBe(0);
  expect(cardMoney(readTicket(voucher)!.paiements).charged).toBe(0);

  ModePaiementService.updateModePaiement(mode, { ...bon, type: 'especes', tpeEnabled: false });
  const cash = await sell(7, { modePaiement: { id: mode } });
  // The sale of 7 is made while the mode means cash and counts; the earlier 8.5 and 20 don't
  // become cash with it.
  expect(due()).toEqual([107, 0]);
  expect(especesDeVente(readTicket(voucher)!)).toEqual([]);
  await cancel(voucher);
  await TicketService.deleteTicket(order);
  // Neither the voucher nor the advance ever lay in the drawer, so giving them back takes nothing
  // out.
  expect(due()).toEqual([107, 0]);

  ModePaiementService.updateModePaiement(mode, bon);
  // The other way round, the 7 stay cash although their mode no longer is.
  expect(especesDeVente(readTicket(cash)!)).toEqual([['CHF', 7]]);
  await moveTo(cash, modeCarte);
  expect(due()).toEqual([100, 0]);
  await moveTo(cash, modeEspeces);
  await cancel(cash);
  expect(due()).toEqual([100, 0]);
});
