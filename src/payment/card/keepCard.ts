import type { PaymentEntry } from '../../cart/paiements/PaymentEntry';
import { paiementActions } from '../../cart/paiements/paiementStore';
import { saveCart } from '../../cart/start/saveCart';
import { isTpeModel, TERMINAL_MODELS } from '../../terminals/TERMINAL_MODELS';

/**
 * It is known what became of the payment that the cart was in doubt about: its money belongs to the sale, whatever happens
 * to the register. The terminal remembers it until that is written down.
 */
export function keepCard(
  entries: readonly PaymentEntry[],
  { id, askedAt }: Pick<PaymentEntry, 'id' | 'askedAt'>,
): void {
  paiementActions.setAVerifier([]);
  for (const { askedAt: _, askedHost: __, ...entry } of entries) paiementActions.addPaiement(entry);
  const recall = isTpeModel(askedAt) ? TERMINAL_MODELS[askedAt].recall : null;
  void saveCart().then(
    () => recall?.end(id!, entries.length > 0),
    // The sale itself may still be stored.
    (error) => console.error('Paiement par carte non sauvegardé avec son panier:', error),
  );
}
