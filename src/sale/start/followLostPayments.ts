import { cartOperation } from '../../cart/operation/cartOperation';
import type { PaymentEntry } from '../../cart/paiements/PaymentEntry';
import { paiementActions, paiementStore } from '../../cart/paiements/paiementStore';
import { saveCart } from '../../cart/start/saveCart';
import { ticketStore } from '../../cart/ticketStore';
import { RealmService } from '../../data/RealmService';
import { atLeast } from '../../data/store/conditions';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { ModePaiementService } from '../../payment_modes/ModePaiementService';
import { platform } from '../../platform/platform';
import { storedJson } from '../../platform/storedJson';
import { cardPaymentWay, isAtTerminal } from '../../terminals/cardPaymentWay';
import { openPaymentEvents } from '../../terminals/openPaymentEvents';
import {
  amountOf,
  isContradicted,
  nexiPayments,
  type OpenPayment,
  refundSale,
} from '../../terminals/opi/nexiPayments';
import { hasDishes } from '../../tickets/copies/joinCopies';
import { orderIdOf, readOrder } from '../../tickets/copies/notes';
import { movesIn } from '../../tickets/copies/uses';
import { ticketOfCart } from '../../tickets/ticketOfCart';

/** A card payment whose answer was lost, and the cart or order that it was for. */
type Lost = {
  readonly cart: string;
  readonly entry: PaymentEntry & { readonly id: string };
  /** Once the terminal has told of it. */
  readonly told?: OpenPayment | undefined;
};
type FormerKey = { readonly payment: string; readonly idempotentUuid: string };

const KEYS = 'yavin_open_payments';
const readKeys = () => storedJson<readonly FormerKey[]>(KEYS, []);

/**
 * Up to version 1.7.5 the terminals' own lists named a payment after what it was for, perhaps with a part of the bill behind
 * a stroke. Of those nobody has been asked yet.
 */
const cartIn = (sale: string) => sale.split('/')[0]!;

async function readLost(): Promise<Lost[]> {
  await nexiPayments.followCarts((cart) => ticketOfCart(cart)?.id);
  const nexi = (await nexiPayments.read()).filter(
    ({ sale, cart, answer }) => !refundSale.ticketIn(sale) && (answer || cart === undefined),
  );
  return [
    ...nexi.map((open): Lost => {
      const { sale, cart, answer } = open;
      const entry = { id: sale, montant: amountOf(open), askedAt: 'nexi_opi' };
      return { cart: cart ?? cartIn(sale), entry, told: answer && open };
    }),
    ...(await readKeys()).map(({ payment, idempotentUuid: id }): Lost => {
      const [sale, type, cents] = JSON.parse(payment) as [string, string, number];
      const montant = (type === 'REFUND' ? -cents : cents) / 100;
      const entry = { id, montant, askedAt: 'yavin_local', zaziveDorIdempotentUuid: id };
      return { cart: cartIn(sale), entry };
    }),
  ];
}

/** The order, and those that hold its dishes once all have left it: a table may join another one before anybody asks. */
function ordersAfter(realm: ObjectStore, orderId: string): ReadonlySet<string> {
  const orders = new Set([orderId]);
  for (const id of orders) {
    const order = readOrder(realm, id);
    if (hasDishes(order)) continue;
    for (const { place } of order.portions.flatMap(({ uses }) => movesIn(uses)))
      if (place.orderId) orders.add(place.orderId);
  }
  return orders;
}

/**
 * Whether the open cart holds what this was for: the order may have been made of that cart, or be what is left of it. Where it
 * may have been for what was sold since, other guests have nothing to do with it, though a dish has moved to their table.
 */
function isOfCart({ cart, told }: Lost): boolean {
  const { cartId, currentPendingTicketId, absorbedTicketIds } = ticketStore.getSnapshot();
  const realm = RealmService.getReadable();
  const own = orderIdOf(realm, ticketOfCart(cart)?.id ?? cart);
  const orders = ordersAfter(realm, own);
  const isHere = [cartId, currentPendingTicketId, ...absorbedTicketIds].some(
    (id) => id && (id === cart || orders.has(orderIdOf(realm, id))),
  );
  const isBillOpen = !told?.isPart && hasDishes(readOrder(realm, own));
  if (!isHere || !told?.sentAt || isBillOpen) return isHere;
  const soldSince = realm.all('Ticket').where({ termine: 1, dateCreation: atLeast(new Date(told.sentAt)) });
  return soldSince.toArray().every(({ id }) => !orders.has(orderIdOf(realm, id)));
}

/** The cart is saved with it. */
async function forgetKey(id: string): Promise<void> {
  await saveCart();
  const others = (await readKeys()).filter(({ idempotentUuid }) => idempotentUuid !== id);
  await platform.keyValue.set(KEYS, JSON.stringify(others));
}

/**
 * The operator may have said without knowing whether a card paid. When the terminal tells otherwise, the payment is in doubt
 * again as soon as the cart holds what it was for. Returns the function that ends this.
 */
export function followLostPayments(): () => void {
  let lost: readonly Lost[] = [];
  /** A list that was read meanwhile may still have them. */
  const asked = new Set<string>();
  let { cartId } = ticketStore.getSnapshot();
  const take = () => {
    const { aVerifier, paiements } = paiementStore.getSnapshot();
    // One without an id is the same, about which the cashier was just being asked.
    if (aVerifier[0]?.id && !aVerifier[0].isDenied) return;
    const isOpen = ({ told, entry }: Lost) => (told ? isContradicted(told) : !asked.has(entry.id));
    const found = lost.find((each) => isOpen(each) && isOfCart(each));
    if (!found) return;
    asked.add(found.entry.id);
    lost = lost.filter((other) => other !== found);
    const { entry } = found;
    const place = paiements.findIndex(({ id }) => id === entry.id);
    if (place >= 0) paiementActions.removePaiement(place);
    const modePaiement = ModePaiementService.getActiveModes().find((mode) =>
      isAtTerminal(cardPaymentWay(mode)),
    );
    paiementActions.setAVerifier([{ ...entry, modePaiement: modePaiement ?? null, date: new Date() }]);
    if (entry.zaziveDorIdempotentUuid)
      forgetKey(entry.id).catch((error) => console.error('Paiement Yavin encore noté:', error));
  };
  const read = () => {
    RealmService.whenReady()
      .then(readLost)
      .then((found) => {
        lost = found;
        cartOperation.whenFree(take);
      })
      .catch((error) => console.error('Paiements par carte en cours illisibles:', error));
  };
  // The saved cart, or the order, comes in several steps.
  const follow = () => {
    const before = cartId;
    ({ cartId } = ticketStore.getSnapshot());
    if (cartId !== before) read();
    else if (lost.length > 0) queueMicrotask(() => cartOperation.whenFree(take));
  };
  read();
  const ends = [
    ticketStore.subscribe(follow),
    paiementStore.subscribe(follow),
    openPaymentEvents.on('told', read),
  ];
  return () => {
    for (const end of ends) end();
  };
}
