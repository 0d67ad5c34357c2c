import { ticketActions } from '../src/cart/ticketActions';
import { ticketStore } from '../src/cart/ticketStore';
import { CashSessionService } from '../src/cash_session/CashSessionService';
import { RealmService } from '../src/data/RealmService';
import { TicketFinalizationService } from '../src/payment/TicketFinalizationService';

const LINES = 20;
const SAUCE = { libelle: 'SAUCE', prixUnitaire: 1.5, quantite: 1 };

function fillCart(): void {
  const articles = RealmService.getRealm().all('Article').limit(LINES).toArray();
  for (const [i, { id, libelle }] of articles.entries())
    ticketActions.addItem({ id, libelle, prix: 9.5, sousArticles: i % 2 ? [SAUCE] : [] });
}

/** Sells carts of twenty lines and ten options for cash; answers the seconds from "pay" to each stored ticket. */
export async function pay(sales: number): Promise<number[]> {
  if (!CashSessionService.getSessionOuverte())
    await CashSessionService.ouvrirSession({ fondsParDevise: { CHF: { montant: 100 } } });
  const times: number[] = [];
  for (let i = 0; i <= sales; i++) {
    fillCart();
    const { items, total, tax, subtotal, cartId } = ticketStore.getSnapshot();
    const start = performance.now();
    const { numero } = await TicketFinalizationService.finalizeTicket({
      items,
      total,
      tax,
      subtotal,
      cartId,
      paiements: [{ montant: total + 10, modePaiement: { id: 'especes' } }],
      renduMonnaie: 10,
    });
    times.push((performance.now() - start) / 1000);
    if (!numero) throw new Error('The sale was not stored');
    await ticketActions.clearCart();
    await TicketFinalizationService.attendreImpressions();
  }
  // The first one looks for the last number, as it does once in a register's life.
  return times.slice(1);
}
