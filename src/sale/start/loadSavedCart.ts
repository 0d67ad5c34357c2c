import { cartOperation } from '../../cart/operation/cartOperation';
import { unstoredPayments } from '../../cart/paiements/hasUnstoredMoney';
import type { PaymentEntry } from '../../cart/paiements/PaymentEntry';
import { paiementActions, paiementStore } from '../../cart/paiements/paiementStore';
import type { SavedPayments } from '../../cart/start/saveCart';
import type { TicketState } from '../../cart/TicketState';
import { ticketStore } from '../../cart/ticketStore';
import { RealmService } from '../../data/RealmService';
import { followOrders } from '../../payment/moves/followOrders';
import { joinOpenCart } from '../../payment/moves/joinOpenCart';
import { platform } from '../../platform/platform';
import { estVente } from '../../tickets/estVente';
import { paiementsDuTicket } from '../../tickets/paiementsDuTicket';
import { readTicket } from '../../tickets/readTicket';
import { ticketOfCart } from '../../tickets/ticketOfCart';

const dateOf = (saved: Date | null | undefined) => (saved ? new Date(saved) : null);

/** As text, its dates have become texts. */
function revived(entry: PaymentEntry): PaymentEntry {
  return {
    ...entry,
    date: dateOf(entry.date) ?? new Date(),
    ...(entry.recusCB && {
      recusCB: entry.recusCB.map((recu) => ({
        ...recu,
        timestamp: dateOf(recu.timestamp),
        dateCreation: dateOf(recu.dateCreation) ?? new Date(),
      })),
    }),
  };
}

/** The money of the cart's orders comes back with it, as the next save would delete it, and that which no order has. */
function loadPaiements({ paiements: saved = [], paiementsRetires = [] }: Partial<SavedPayments>): void {
  const { currentPendingTicketId, absorbedTicketIds, total } = ticketStore.getSnapshot();
  const paiements = [currentPendingTicketId, ...absorbedTicketIds].flatMap((id) => {
    const ticket = readTicket(id ?? '');
    return ticket && !estVente(ticket) ? paiementsDuTicket(ticket) : [];
  });
  const unstored = unstoredPayments(saved).map(revived);
  if (paiements.length + unstored.length === 0) return;
  paiementActions.setMontantTotal(total);
  paiementActions.loadPaiements(paiements);
  for (const id of paiementsRetires) {
    const place = paiementStore.getSnapshot().paiements.findIndex((entry) => entry.id === id);
    if (place >= 0) paiementActions.removePaiement(place);
  }
  for (const entry of unstored) paiementActions.addPaiement(entry);
}

/** Takes back the cart that was open when the register last ended. */
export async function loadSavedCart(): Promise<void> {
  try {
    const text = await platform.keyValue.get('currentTicket');
    // Its totals are rounded to what can be paid in the register's currency.
    await RealmService.whenReady();
    if (!text) return;
    const {
      paiements,
      paiementsRetires,
      paiementsAVerifier = [],
      ...cart
    }: Partial<TicketState & SavedPayments> = JSON.parse(text);
    const ticket = ticketOfCart(cart.cartId);
    // The register ended after the sale was stored and before its cart was emptied.
    if (ticket && estVente(ticket)) {
      ticketStore.dispatch({ type: 'LOAD_TICKET', payload: { orderType: cart.orderType } });
      return;
    }
    const currentPendingTicketId = ticket?.id ?? cart.currentPendingTicketId ?? null;
    // The id is spent once an order carries it: what is sold of this cart later must be told from the order.
    const cartId = ticket ? null : cart.cartId;
    ticketStore.dispatch({ type: 'LOAD_TICKET', payload: { ...cart, cartId, currentPendingTicketId } });
    loadPaiements({ paiements, paiementsRetires });
    if (paiementsAVerifier.length > 0) paiementActions.setAVerifier(paiementsAVerifier.map(revived));
    // What had come in while something was open: the cart was to follow it afterwards.
    if (!joinOpenCart()) await cartOperation.run(followOrders);
  } catch (error) {
    console.error('Erreur lors du chargement du ticket:', error);
  }
}
