/*
 * Does what operators do by calling the register's services and stores directly, without its
 * screen. A typical tap picks an order, lets `open` load it into the cart, changes it, and hands
 * it to `store` or `sell`, which finalize the cart and forget the sale. The cart is therefore
 * shared by all steps of a tap, and opening comes before anything that reads it. Between taps,
 * `at.part` keeps a prepared share of a bill until `payPart` takes it, and `ordered` keeps the
 * quantities of uniquely named dishes.
 */
import { ARTICLES, type PlayedRegister } from './PlayedRegister';

const TABLES = ['1', '2', '3'] as const;
const vat = { tauxTva: 8.1 };
const cash = (montant: number) => ({ montant, modePaiement: { id: 'cash' } });

/**
 * Wraps around, so any whole number from zero up fits: 7 among three takes place 1. An empty list
 * gives undefined, because a remainder by zero is NaN; callers have to expect that.
 */
export const pick = <T>(from: readonly T[], number: number): T | undefined => from[number % from.length];

type Order = PlayedRegister['open'][number];

/**
 * Forgets the current sale first, even if it then returns false, so whatever was in the cart is
 * gone either way. True means that dishes really arrived in the cart.
 */
function open({ own }: PlayedRegister, { id, table, lignes }: Order): boolean {
  own.forgetSale();
  if (lignes.length === 0) return false;
  if (table) own.TicketLoadingService.loadPendingTicketForTable(table, { ticketId: id });
  else own.TicketLoadingService.loadPendingTicketWithoutTable(id);
  return own.ticketStore.getSnapshot().hasItems;
}

/**
 * Hands over the payments made so far but adds none, unlike `sell`. An empty cart is left as it
 * is. `cart` is read at the call, so the order must be loaded before.
 */
async function store({ own, cart }: PlayedRegister): Promise<void> {
  if (!cart.hasItems) return;
  const { paiements } = own.paiementStore.getSnapshot();
  await own.TicketFinalizationService.finalizeTicket({ ...cart, paiements, caisseId: 0 });
  own.forgetSale();
}

/** Stores an order as it is: its dishes are announced if they weren't. */
export async function storeAgain(at: PlayedRegister, order: Order): Promise<void> {
  if (open(at, order)) await store(at);
}

/** How much was ordered of the dishes that have a name of their own. */
export const ordered = new Map<string, number>();

/** What operators do. The two numbers choose among what is there. */
export const taps: Readonly<Record<string, (at: PlayedRegister, x: number, y: number) => unknown>> = {
  async order(at, x, y) {
    taps.openCart!(at, x, y);
    taps.add!(at, x, y);
    await store(at);
  },
  // `y` chooses the kind of change, and `x + y` the dish, so the dish doesn't simply follow the
  // order's place. With 1 and 4, the second order gets an `offer` on dish 5, wrapped to its number
  // of dishes.
  async change(at, x, y) {
    const order = pick(at.open, x);
    if (!order || !open(at, order)) return;
    const changes = ['takeOff', 'note', 'noteOrder', 'course', 'offer', 'discount', 'takeAway'];
    await taps[pick(changes, y)!]!(at, x + y, y);
    await store(at);
  },
  // The undefined in front stands for a new cart: with two orders waiting, an `x` of 0 or 3 starts
  // one. Likewise, null among the tables starts it without a table.
  openCart(at, x, y) {
    const order = pick([undefined, ...at.open], x);
    if (order) open(at, order);
    else {
      at.own.forgetSale();
      at.own.ticketActions.setTable(pick([null, ...TABLES], y)!);
    }
  },
  add({ own }, x, y) {
    // Some are ordered once more, others have a name that nothing else has.
    const quantity = 1 + (x % 3);
    // Each new name adds an entry to `ordered`, so its size gives a name not used before. The
    // shared name isn't entered, as its quantities couldn't be told apart.
    const libelle = x % 2 ? `DISH ${ordered.size}` : 'SAUCE';
    if (x % 2) ordered.set(libelle, quantity);
    const sousArticles = [{ libelle, quantite: 1, prixUnitaire: 0 }];
    const article = { id: pick(ARTICLES, y)!, nom: 'x', prix: 4, sousArticles };
    own.ticketActions.addItem(article, quantity, null, vat);
  },
  takeOff({ own, cart }, x) {
    const item = pick(cart.items, x);
    // The last unit of the last dish stays, since `store` would do nothing with an empty cart.
    if (!item || (cart.items.length === 1 && item.quantity === 1)) return;
    own.ticketActions.updateQuantity(item.article.id, item.quantity - 1, 8.1, null, item.remise, item.itemId);
  },
  note({ own, cart }, x, y) {
    const item = pick(cart.items, x);
    if (item) own.ticketActions.setItemNote({ itemId: item.itemId, note: `note ${y % 3}` });
  },
  course({ own, cart }, x, y) {
    const item = pick(cart.items, x);
    if (item) own.ticketActions.changeItemSuite({ itemId: item.itemId, niveau: y % 3 });
  },
  offer({ own, cart }, x, y) {
    const item = pick(cart.items, x);
    if (item) own.ticketActions.remiserUnites({ itemId: item.itemId, quantity: 1, remise: 1 + (y % 4) });
  },
  discount({ own }, x, y) {
    const type = x % 2 ? 'pourcentage' : 'montant';
    // Every fourth `y` removes the discount. Otherwise 1 and 6 give 2 percent, and 2 and 6 an
    // amount of 2.
    own.ticketActions.setRemiseGlobale(y % 4 ? { type, valeur: y % 4, libelle: 'Club' } : null);
  },
  takeAway: ({ own }, x) => own.ticketActions.setOrderType(x % 2 ? 'takeAway' : 'dineIn'),
  noteOrder: ({ own }, x) => own.ticketActions.setNote(`order ${x % 4}`),
  followOrder: ({ own }) => own.joinOpenCart(),
  store,
  async sell({ own, cart }) {
    if (!cart.hasItems) return;
    const { paiements, montantRestant } = own.paiementStore.getSnapshot();
    // The remaining amount counts only once something was paid; before that, the whole total is
    // due. Of 12 with 5 paid, cash covers 7.
    const rest = paiements.length > 0 ? montantRestant : cart.total;
    await own.TicketFinalizationService.finalizeTicket({ ...cart, paiements: [...paiements, cash(rest)] });
    own.forgetSale();
  },
  async pay(at, x) {
    const order = pick(at.open, x);
    if (order && open(at, order)) await taps.sell!(at, 0, 0);
  },
  async splitBill(at, x, y) {
    const order = pick(at.open, x);
    // An order with payments is left alone: only an unpaid one is split here.
    if (!order || order.paiements.length > 0 || !open(at, order)) return;
    const { own } = at;
    // The remainder is asked for by this id, so the source has to exist before anything can be
    // divided.
    const id = await own.SeparationNoteService.ensurePendingSource();
    const item = pick(own.SeparationNoteService.getRemainder(id).items, y)!;
    // The line is broken into single units, and the part gets just one of them. With an odd `x` it
    // is paid at once, else it waits in `at.part`.
    const [unit] = own.SeparationNoteService.explodeLine(item, item.quantity);
    at.part = own.SeparationNoteService.preparePart(id, [unit!]);
    if (x % 2) await taps.payPart!(at, x, y);
  },
  async shareBill(at, x, y) {
    const order = pick(at.open, x);
    if (!order || order.paiements.length > 0 || !open(at, order)) return;
    const { own } = at;
    const id = await own.SeparationNoteService.ensurePendingSource();
    const guests = 2 + (y % 3);
    const [part] = own.SeparationNoteService.buildConviveParts(
      own.SeparationNoteService.getRemainder(id).items,
      guests,
    );
    // Only the first share is prepared, and the others are counted as still to come: a `y` of 4
    // makes three guests, two of them remaining.
    at.part = own.SeparationNoteService.preparePart(id, part!.items, {
      convivesTotal: guests,
      convivesRestants: guests - 1,
    });
    if (x % 2) await taps.payPart!(at, x, y);
  },
  async payPart(at) {
    const { part } = at;
    // Cleared before the payment is awaited, so that a second tap meanwhile, or one after a
    // failure, doesn't pay the same part again.
    at.part = null;
    if (!part) return;
    await part.encaisser({ paiements: [cash(part.total)] });
    at.own.forgetSale();
  },
  async moveDish({ own, open: orders }, x, y) {
    const order = pick(orders, x);
    // Without an order there is no dish either, yet the service is still called, with undefined
    // for both.
    const [selectedItem] = order ? own.TicketLoadingService.convertTicketLinesToCartItems(order) : [];
    await own.TicketLoadingService.transferPendingTicketItemToTable({
      sourceTableNumber: order?.table,
      destinationTableNumber: pick(TABLES, y),
      selectedItem,
      mergeIfDestinationOccupied: true,
    });
  },
  mergeTable: ({ own }, x) => own.TicketLoadingService.fusionnerTicketsDeTable(pick(TABLES, x)!),
  changeTable: ({ own }, x, y) =>
    own.TicketLoadingService.transferPendingTicketToTable({
      sourceTableNumber: pick(TABLES, x),
      destinationTableNumber: pick(TABLES, y),
      mergeIfDestinationOccupied: true,
    }),
  async payAhead(at, x, y) {
    const order = pick(at.open, x);
    if (!order || !open(at, order)) return;
    at.own.paiementActions.addPaiement(cash(1 + (y % 3)));
    await store(at);
  },
  /** The last payment of an order goes back to the guest. */
  async giveBack(at, x) {
    const order = pick(
      at.open.filter(({ paiements }) => paiements.length > 0),
      x,
    );
    if (!order || !open(at, order)) return;
    // The place is counted in the payment store, which is read after `open` has loaded the order.
    at.own.paiementActions.removePaiement(at.own.paiementStore.getSnapshot().paiements.length - 1);
    await store(at);
  },
  correctPayment({ own: { TicketService }, sales }, x, y) {
    const sale = pick(
      sales.filter(({ annule }) => !annule),
      x,
    );
    // Negative payments are passed over; the first positive one gets the new mode.
    const paiement = sale?.paiements.find(({ montant }) => montant > 0);
    const newModePaiementId = pick(['card', 'cash'], y)!;
    if (paiement)
      return TicketService.changeTicketPaymentMode({
        ticketId: sale!.id,
        paiementId: paiement.id,
        newModePaiementId,
      });
  },
  cancelOrReactivate({ own: { TicketService }, sales }, x) {
    // Of the cancelled sales, only those with the reason that this tap itself gives are brought
    // back; the others stay cancelled.
    const sale = pick(
      sales.filter(({ annule, motifAnnulation }) => !annule || motifAnnulation === 'x'),
      x,
    );
    if (sale?.annule) return TicketService.reactivateTicket(sale.id);
    return sale && TicketService.cancelTicket(sale.id, 'x');
  },
  async reopen({ own, sales }, x) {
    own.forgetSale();
    const sale = pick(
      sales.filter(({ annule }) => !annule),
      x,
    );
    if (sale) await own.reopenSale(sale.id);
  },
  deleteOrder({ own, open: orders }, x) {
    const order = pick(orders, x);
    // Deletes for every third `x` only. The same number picks the order, so with two waiting, 3
    // deletes the second and 4 none.
    return order && x % 3 === 0 && own.TicketService.deleteTicket(order.id);
  },
};
