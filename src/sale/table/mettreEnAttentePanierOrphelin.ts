import type { Cart } from '../../cart/Cart';
import type { PaymentEntry } from '../../cart/paiements/PaymentEntry';
import type { TicketFinalizationService } from '../../payment/TicketFinalizationService';

/**
 * "vide": there was nothing to keep. "conserve": the order is stored already. "enAttente": it is a new order of the
 * table now. "echec": it couldn't be stored.
 */
export type SortDuPanier = 'vide' | 'conserve' | 'enAttente' | 'echec';

type Perte = {
  readonly tableNumber: string;
  readonly panier: Cart;
  readonly paiements: readonly PaymentEntry[];
  readonly finalizeTicket: typeof TicketFinalizationService.finalizeTicket;
};

/** Stores a cart whose table another register has taken, as one more order of that table; the kitchen isn't told. */
export async function mettreEnAttentePanierOrphelin({
  tableNumber,
  panier,
  paiements,
  finalizeTicket,
}: Perte): Promise<SortDuPanier> {
  if (!panier.hasItems) return 'vide';
  if (panier.currentPendingTicketId) return 'conserve';
  const { items, total, tax, subtotal, cartId, montantRemise, remiseGlobale, note } = panier;
  try {
    await finalizeTicket({
      items,
      total,
      tax,
      subtotal,
      cartId,
      montantRemise,
      remiseGlobale,
      note,
      paiements,
      tableNumber,
      caisseId: 0,
      skipProduction: true,
    });
    return 'enAttente';
  } catch {
    return 'echec';
  }
}
