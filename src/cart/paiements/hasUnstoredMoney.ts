import { RealmService } from '../../data/RealmService';
import type { PaiementTicket } from '../../data/records';
import { estParCarte } from './estParCarte';
import type { PaymentEntry } from './PaymentEntry';
import { paiementStore } from './paiementStore';

/** A payment keeps its id when it is stored with an order or a sale. */
function isStored({ id }: PaymentEntry): boolean {
  return Boolean(id && RealmService.isReady() && RealmService.getReadable().find('PaiementTicket', id));
}

/** Of these payments, else of those taken for the cart, the ones that stand on no order and no sale. */
export function unstoredPayments(paiements = paiementStore.getSnapshot().paiements): PaymentEntry[] {
  return paiements.filter((entry) => !isStored(entry));
}

/** Whether a payment for this cart may have been made: until that is known, it goes into no order. */
export const hasDoubtfulPayment = (): boolean =>
  paiementStore.getSnapshot().aVerifier.some(({ isDenied }) => !isDenied);

/** Whether money was taken for the open cart, or may have been, wherever it is stored. */
export const hasMoney = (): boolean =>
  hasDoubtfulPayment() || paiementStore.getSnapshot().paiements.length > 0;

/** Whether money, or a doubt about it, would be forgotten if the cart were emptied now. Whatever does that refuses, or waits. */
export function hasUnstoredMoney(): boolean {
  return hasDoubtfulPayment() || unstoredPayments().length > 0;
}

/** Payments that were deleted in the cart and still stand where they were stored: the guest has this money back. */
export function deletedPayments(): PaiementTicket[] {
  const { retires } = paiementStore.getSnapshot();
  return retires.flatMap((id) => RealmService.getReadable().find('PaiementTicket', id) ?? []);
}

/** What the operator reads who would lose money of the cart. A card stays charged, whatever is deleted here. */
export function whyCartStays() {
  if (hasDoubtfulPayment()) return 'ticket.toast.cartHasDoubt';
  return paiementStore.getSnapshot().paiements.some(estParCarte)
    ? 'ticket.toast.cartHasCardMoney'
    : 'ticket.toast.cartHasMoney';
}

/** Null when the cart may be emptied. What was deleted in it still counts as paid on its order until that is stored. */
export function whyNotEmpty() {
  if (hasUnstoredMoney()) return whyCartStays();
  return deletedPayments().some(({ ticket }) => ticket?.termine === 0) ? 'ticket.toast.cartGaveBack' : null;
}
