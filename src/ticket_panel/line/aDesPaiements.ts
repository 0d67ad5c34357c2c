import { hasDoubtfulPayment } from '../../cart/paiements/hasUnstoredMoney';
import { paiementStore } from '../../cart/paiements/paiementStore';

/** Whether money was taken for the open cart, or may have been. */
export const aDesPaiements = (): boolean =>
  paiementStore.getSnapshot().paiements.length > 0 || hasDoubtfulPayment();
