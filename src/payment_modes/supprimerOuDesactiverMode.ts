import { paiementStore } from '../cart/paiements/paiementStore';
import { SUPPRIME } from '../data/payment_modes/estSupprime';
import { isSystemMode } from '../data/payment_modes/MODE_TYPES';
import type { ObjectStore } from '../data/store/ObjectStore';

/**
 * Deletes the mode unless payments name it, which is then only switched off. Those for tips stay: without them a card's
 * tip is booked nowhere. Runs inside the caller's write transaction.
 */
export function supprimerOuDesactiverMode(realm: ObjectStore, id: string): void {
  const mode = realm.find('ModePaiement', id);
  if (!mode || isSystemMode(mode.type)) return;
  const isUsed =
    realm.all('PaiementTicket').where({ modePaiementId: id }).exists() ||
    paiementStore.getSnapshot().paiements.some(({ modePaiement }) => modePaiement?.id === id);
  if (!isUsed) {
    realm.delete(mode);
    return;
  }
  mode.actif = false;
  mode.configuration = SUPPRIME;
}
