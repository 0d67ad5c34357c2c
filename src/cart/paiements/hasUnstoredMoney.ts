import { RealmService } from '../../data/RealmService';
import type { PaymentEntry } from './PaymentEntry';
import { paiementStore } from './paiementStore';

/** A payment keeps its id when it is stored with an order or a sale. */
function isStored({ id }: PaymentEntry): boolean {
  return Boolean(id && RealmService.isReady() && RealmService.getReadable().find('PaiementTicket', id));
}

/** The payments that were taken for the cart and stand on no order and no sale: only the cart knows of them. */
export function unstoredPayments(): PaymentEntry[] {
  return paiementStore.getSnapshot().paiements.filter((entry) => !isStored(entry));
}

/** Whether money would be forgotten if the cart were emptied now. Whatever does that refuses, or waits. */
export function hasUnstoredMoney(): boolean {
  return unstoredPayments().length > 0;
}
