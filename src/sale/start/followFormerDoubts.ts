import type { PaymentEntry } from '../../cart/paiements/PaymentEntry';
import { paiementActions, paiementStore } from '../../cart/paiements/paiementStore';
import { saveCart } from '../../cart/start/saveCart';
import { ticketStore } from '../../cart/ticketStore';
import { RealmService } from '../../data/RealmService';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { ModePaiementService } from '../../payment_modes/ModePaiementService';
import { platform } from '../../platform/platform';
import { storedJson } from '../../platform/storedJson';
import { cardPaymentWay, isAtTerminal } from '../../terminals/cardPaymentWay';
import { isStored, nexiPayments, refundSale } from '../../terminals/opi/nexiPayments';
import { hasDishes } from '../../tickets/copies/joinCopies';
import { orderIdOf, readOrder } from '../../tickets/copies/notes';
import { movesIn } from '../../tickets/copies/uses';
import { ticketOfCart } from '../../tickets/ticketOfCart';

/** A card payment whose answer was lost, and what it was for: a cart or an order, perhaps a part of its bill behind a stroke. */
type Former = { readonly sale: string; readonly entry: PaymentEntry & { readonly id: string } };
type FormerKey = { readonly payment: string; readonly idempotentUuid: string };

const KEYS = 'yavin_open_payments';
const readKeys = () => storedJson<readonly FormerKey[]>(KEYS, []);

async function readFormer(): Promise<Former[]> {
  const nexi = (await nexiPayments.read()).filter(
    (open) => !refundSale.ticketIn(open.sale) && (open.answer ? !isStored(open) : open.doubt !== 'denied'),
  );
  return [
    ...nexi.map(({ sale, requestType, amountCents }): Former => {
      const montant = (requestType === 'CardPayment' ? amountCents : -amountCents) / 100;
      return { sale, entry: { id: sale, montant, askedAt: 'nexi_opi' } };
    }),
    ...(await readKeys()).map(({ payment, idempotentUuid: id }): Former => {
      const [sale, type, cents] = JSON.parse(payment) as [string, string, number];
      const montant = (type === 'REFUND' ? -cents : cents) / 100;
      return { sale, entry: { id, montant, askedAt: 'yavin_local', zaziveDorIdempotentUuid: id } };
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

/** Whether the open cart holds what this was for: the order may have been made of that cart, or be what is left of it. */
function isOfCart({ sale }: Former): boolean {
  const { cartId, currentPendingTicketId, absorbedTicketIds } = ticketStore.getSnapshot();
  const realm = RealmService.getReadable();
  const [whole = ''] = sale.split('/');
  const orders = ordersAfter(realm, orderIdOf(realm, ticketOfCart(whole)?.id ?? whole));
  return [cartId, currentPendingTicketId, ...absorbedTicketIds].some(
    (id) => id && (id === whole || orders.has(orderIdOf(realm, id))),
  );
}

/** The cart is saved with it. */
async function forgetKey(id: string): Promise<void> {
  await saveCart();
  const others = (await readKeys()).filter(({ idempotentUuid }) => idempotentUuid !== id);
  await platform.keyValue.set(KEYS, JSON.stringify(others));
}

/**
 * Up to version 1.7.5 the terminals' own lists named a payment in doubt after its cart or order, which could be put on hold
 * all the same. Each comes into the cart as soon as that holds what it was for. Returns the function that ends this.
 */
export function followFormerDoubts(): () => void {
  let former: readonly Former[] = [];
  const take = () => {
    const [doubt] = paiementStore.getSnapshot().aVerifier;
    // One without an id is the same, about which the cashier was just being asked.
    if (doubt?.id) return;
    const found = former.find(isOfCart);
    if (!found) return;
    former = former.filter((other) => other !== found);
    const { entry } = found;
    const modePaiement = ModePaiementService.getActiveModes().find((mode) =>
      isAtTerminal(cardPaymentWay(mode)),
    );
    paiementActions.setAVerifier([{ ...entry, modePaiement: modePaiement ?? null, date: new Date() }]);
    if (entry.zaziveDorIdempotentUuid)
      forgetKey(entry.id).catch((error) => console.error('Paiement Yavin encore noté:', error));
  };
  RealmService.whenReady()
    .then(readFormer)
    .then((found) => {
      former = found;
      take();
    })
    .catch((error) => console.error('Paiements par carte en cours illisibles:', error));
  // The saved cart, or the order, comes in several steps.
  const follow = () => {
    if (former.length > 0) queueMicrotask(take);
  };
  const ends = [ticketStore.subscribe(follow), paiementStore.subscribe(follow)];
  return () => {
    for (const end of ends) end();
  };
}
