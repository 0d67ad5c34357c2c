import type { ModeChoisi } from '../cart/paiements/PaymentEntry';
import { ticketStore } from '../cart/ticketStore';
import { CashSessionService } from '../cash_session/CashSessionService';
import { logFailure } from '../data/logFailure';
import { estEspeces } from '../data/payment_modes/estEspeces';
import { RealmService } from '../data/RealmService';
import { isOn } from '../data/settings/isOn';
import { askToTellKitchen } from '../printing/kitchenNotices';
import { openRegisterDrawer } from '../printing/openRegisterDrawer';
import { plafonner } from '../printing/plafonner';
import { tellPrintFailure } from '../printing/printFailures';
import { announceDishes } from '../printing/slips/announceDishes';
import { slipOutbox } from '../printing/slips/slipOutbox';
import { watchTakenBack } from '../printing/slips/watchTakenBack';
import { TicketPrintService } from '../printing/TicketPrintService';
import { saveSeparationConvives } from '../tickets/convives';
import { followCart } from '../tickets/copies/followCart';
import { linesOf } from '../tickets/copies/storedOrders';
import { tellOrder } from '../tickets/copies/tellOrder';
import { ticketIdOf } from '../tickets/copies/ticketIdOf';
import { estVente } from '../tickets/estVente';
import { nameOfOrder } from '../tickets/orders/nameOfOrder';
import { slipsUnderWay } from '../tickets/sent/slipsUnderWay';
import { TicketService } from '../tickets/TicketService';
import { ticketOfCart } from '../tickets/ticketOfCart';
import type { Finalisation, Panier } from './finalising/Finalisation';
import { printQueue } from './finalising/printQueue';
import { takeFromOrders } from './finalising/takeFromOrders';
import { type TicketFinalise, toTicket } from './finalising/toTicket';

/** How many slips the prep stations get with a ticket. */
type Cuisine = { readonly bons: number };

/**
 * The first line takes the cart's id, so that `ticketOfCart` finds the ticket, also after a restart. An order that is
 * stored again is known to its cart already: the id stays free for the sale.
 */
function signLines(ticket: TicketFinalise, { cartId, currentPendingTicketId }: Finalisation): TicketFinalise {
  const [first, ...others] = ticket.lignes;
  const holder = ticketOfCart(cartId);
  if (!first || !cartId || (holder && holder.id !== ticket.id)) return ticket;
  if (ticket.termine === 0 && ticket.id === currentPendingTicketId) return ticket;
  return { ...ticket, lignes: [{ ...first, id: cartId }, ...others] };
}

/** The slips don't wait for the receipt: a printer that is off keeps no dish from the kitchen. */
function printLater(ticket: TicketFinalise): void {
  const withReceipt = ticket.termine === 1 && isOn('auto_print_ticket');
  if (withReceipt)
    printQueue.add(async () => {
      if (!(await TicketPrintService.printTicket(ticket))) await tellPrintFailure('receipt', ticket.numero);
    });
  slipOutbox
    .send()
    .catch((error) => console.error("Erreur lors de l'impression des tickets de production:", error));
}

/** Makes a stored ticket of a cart and its payments, counts the drawer's takings with it, and has it printed. */
export const TicketFinalizationService = {
  /** Returns as soon as the ticket is stored; the prints follow. */
  async finalizeTicket(request: Finalisation): Promise<TicketFinalise & Cuisine> {
    return logFailure('Erreur lors de la finalisation du ticket:', async () => {
      const { cartId, alongside } = request;
      const cart = ticketStore.getSnapshot();
      // A part of a bill takes its dishes off the order by itself.
      const isWholeCart = cartId !== null && cartId === cart.cartId && !alongside;
      const absorbed = isWholeCart ? cart.absorbedTicketIds : [];
      const made = ticketOfCart(cartId);
      const edited = TicketService.getTicketById(request.currentPendingTicketId ?? made?.id ?? '');
      if (made && estVente(made) && request.caisseId !== 0) {
        // The first try was stored after all.
        return { ...toTicket(request, made.id), numero: made.numero, table: made.table, bons: 0 };
      }

      // Another register has sold the order meanwhile: that sale stays, and the kitchen isn't told twice.
      const soldElsewhere = edited && estVente(edited) ? edited : null;
      const id = soldElsewhere ? RealmService.generateUUID() : (edited?.id ?? request.currentPendingTicketId);
      const realm = RealmService.getRealm();
      // On the kitchen's paper: a sale gets another one.
      const orderNumber = edited?.numero;
      const editedId = edited?.id ?? request.currentPendingTicketId;
      const { sources, paiements } = takeFromOrders(
        [...(editedId ? [editedId] : []), ...absorbed],
        isWholeCart ? cart.copies : {},
        request.paiements,
      );
      const built = toTicket({ ...request, paiements }, id || RealmService.generateUUID());
      const ticket = signLines({ ...built, table: built.table ?? soldElsewhere?.table ?? null }, request);
      const order = sources.find(({ ticketId }) => ticketId === ticket.id);
      // Money that another register has recorded on the order meanwhile isn't the cart's to spend.
      const others = ticket.termine === 1 ? [] : (order?.newPayments ?? []);
      const takenBack = watchTakenBack(
        sources.flatMap(({ stored, shown }) => (stored && !request.skipProduction ? [shown.order] : [])),
      );
      let bons = 0;
      const data = { ...ticket, paiements: [...ticket.paiements, ...others] };
      await TicketService.saveTicket(data, (stored) => {
        followCart(realm, stored, sources, (dishes) => {
          if (request.skipProduction) return dishes;
          const announced = announceDishes(dishes, stored, estVente(stored));
          void slipOutbox.add(announced.slips);
          bons = announced.slips.length;
          return announced.order;
        });
        if (ticket.termine === 1) {
          stored.sessionCaisseId = CashSessionService.getSessionOuverte()?.id ?? null;
          saveSeparationConvives(stored.id, null);
        }
        alongside?.(stored);
      });
      for (const { orderId, stored } of sources)
        if (stored && (orderId !== order?.orderId || ticketIdOf(realm, orderId) !== ticket.id))
          tellOrder(orderId);

      const stored = TicketService.getTicketById(ticket.id);
      const finalised = {
        ...ticket,
        numero: stored?.numero ?? null,
        table: stored?.table ?? ticket.table,
        bons,
      };
      if (stored)
        askToTellKitchen({
          why: 'takenOff',
          what: takenBack(linesOf(stored)),
          order: nameOfOrder({ ...finalised, numero: orderNumber ?? finalised.numero }),
        });
      printLater(finalised);
      return finalised;
    });
  },

  /** A sale paid in full with one mode. */
  async finalizeTicketWithSinglePayment({
    modePaiement,
    ...panier
  }: Panier & { readonly modePaiement: ModeChoisi }): Promise<TicketFinalise> {
    const { total } = panier;
    if (total > 0 && estEspeces(modePaiement)) void TicketFinalizationService._openDrawerForCashPayment();
    return TicketFinalizationService.finalizeTicket({
      ...panier,
      paiements: [{ montant: total, modePaiementId: modePaiement.id, modePaiement }],
    });
  },

  /** Resolves when every print so far has ended or was abandoned. */
  async attendreImpressions(): Promise<void> {
    await Promise.all([printQueue.ended(), slipsUnderWay.allEnded()]);
  },
  plafonner,

  _openDrawerForCashPayment: openRegisterDrawer,
};
