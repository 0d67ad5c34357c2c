import { RealmService } from '../../data/RealmService';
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

/** Whether only the operator can say if a payment for this cart was made: until then it goes into no order. */
export const hasDoubtfulPayment = (): boolean => paiementStore.getSnapshot().aVerifier.length > 0;

/** Whether money, or a doubt about it, would be forgotten if the cart were emptied now. Whatever does that refuses, or waits. */
export function hasUnstoredMoney(): boolean {
  return hasDoubtfulPayment() || unstoredPayments().length > 0;
}

/** Whether a payment was deleted that its order still holds: emptied now, the cart would forget that the guest has it back. */
export const hasGivenBack = (): boolean =>
  paiementStore
    .getSnapshot()
    .retires.some((id) => RealmService.getReadable().find('PaiementTicket', id)?.ticket?.termine === 0);

/** What the operator reads who would lose money of the cart. A card stays charged, whatever is deleted here. */
export function whyCartStays() {
  if (hasDoubtfulPayment()) return 'ticket.toast.cartHasDoubt';
  return paiementStore.getSnapshot().paiements.some(estParCarte)
    ? 'ticket.toast.cartHasCardMoney'
    : 'ticket.toast.cartHasMoney';
}
