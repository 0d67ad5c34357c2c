import type { ModeChoisi } from '../cart/paiements/PaymentEntry';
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
import { followCart, type Source } from '../tickets/copies/followCart';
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
import { ticketToStore } from './finalising/ticketToStore';
import { type TicketFinalise, toTicket } from './finalising/toTicket';

/** How many slips the prep stations get with a ticket. */
type Cuisine = { readonly bons: number };

/** Stores the ticket and all that must change with it, or nothing. Gives how many slips the prep stations get. */
async function store(
  ticket: TicketFinalise,
  sources: readonly Source[],
  { skipProduction, alongside }: Finalisation,
): Promise<number> {
  let bons = 0;
  await TicketService.saveTicket(ticket, (stored) => {
    followCart(RealmService.getRealm(), stored, sources, (dishes) => {
      if (skipProduction) return dishes;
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
  return bons;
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
      const made = ticketOfCart(request.cartId);
      // The first try was stored after all.
      if (made && estVente(made) && request.caisseId !== 0)
        return { ...toTicket(request, made.id), numero: made.numero, table: made.table, bons: 0 };

      const { ticket, sources, orderNumber } = ticketToStore(request);
      const takenBack = watchTakenBack(
        sources.flatMap(({ stored, shown }) => (stored && !request.skipProduction ? [shown.order] : [])),
      );
      const bons = await store(ticket, sources, request);
      // The other registers have heard of this ticket alone.
      for (const { orderId, stored } of sources)
        if (stored && ticketIdOf(RealmService.getReadable(), orderId) !== ticket.id) tellOrder(orderId);

      const stored = TicketService.getTicketById(ticket.id);
      const numero = stored?.numero ?? null;
      const finalised = { ...ticket, numero, table: stored?.table ?? ticket.table, bons };
      if (stored)
        askToTellKitchen({
          why: 'takenOff',
          what: takenBack(linesOf(stored)),
          order: nameOfOrder({ ...finalised, numero: orderNumber ?? numero }),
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
