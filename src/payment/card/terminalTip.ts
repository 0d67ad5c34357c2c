import type { PaymentEntry } from '../../cart/paiements/PaymentEntry';
import type { CardPayment } from './CardPayment';
import { tipEntries } from './tipEntries';

/** The tip that was typed at the register, else the one that the guest has added at the terminal, in cents. */
export function terminalTip({ montant, tip }: CardPayment, addedCents: number | undefined): PaymentEntry[] {
  if (montant < 0) return [];
  return tipEntries('pourboire_tpe', tip > 0 ? tip : (addedCents ?? 0) / 100);
}
