import type { ModeChoisi } from '../cart/paiements/PaymentEntry';
import { ticketStore } from '../cart/ticketStore';
import { CashSessionService } from '../cash_session/CashSessionService';
import { ConfigurationManagerService } from '../data/ConfigurationManagerService';
import { logFailure } from '../data/logFailure';
import { estEspeces } from '../data/payment_modes/estEspeces';
import { RealmService } from '../data/RealmService';
import type { Ticket } from '../data/records';
import { tellOthers } from '../data/tellOthers';
import { openRegisterDrawer } from '../printing/openRegisterDrawer';
import { plafonner } from '../printing/plafonner';
import { tellPrintFailure } from '../printing/printFailures';
import type { ProductionItem } from '../printing/slips/ProductionItem';
import { toProductionItem } from '../printing/slips/toProductionItem';
import { TicketPrintService } from '../printing/TicketPrintService';
import { saveSeparationConvives } from '../tickets/convives';
import { estVente } from '../tickets/estVente';
import { endOrders } from '../tickets/orders/mergeOrders';
import { slipsUnderWay } from '../tickets/sent/slipsUnderWay';
import type { PaiementData } from '../tickets/TicketData';
import { TicketService } from '../tickets/TicketService';
import { ticketOfCart } from '../tickets/ticketOfCart';
import type { Finalisation, Panier } from './finalising/Finalisation';
import { printQueue } from './finalising/printQueue';
import { queueSlips } from './finalising/queueSlips';
import { type TicketFinalise, toTicket } from './finalising/toTicket';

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

/** A drawer that can't be counted doesn't keep a sale from being stored. */
function countCash(ticket: Ticket, paiements: readonly PaiementData[]): void {
  try {
    const session = CashSessionService.accumulerPaiements({ paiements });
    if (session) ticket.sessionCaisseId = session;
  } catch (error) {
    console.error('Rattachement du ticket a la session de caisse impossible:', error);
  }
}

/** The slips don't wait for the receipt: a printer that is off keeps no dish from the kitchen. */
function printLater(
  ticket: TicketFinalise,
  { items, skipProduction }: Finalisation,
  before: readonly ProductionItem[],
): void {
  const withReceipt =
    ticket.termine === 1 && ConfigurationManagerService.getConfiguration('auto_print_ticket') !== 'false';
  if (withReceipt)
    printQueue.add(async () => {
      if (!(await TicketPrintService.printTicket(ticket))) await tellPrintFailure('receipt', ticket.numero);
    });
  if (!skipProduction) queueSlips(ticket, items, before);
}

/** Makes a stored ticket of a cart and its payments, counts the drawer's takings with it, and has it printed. */
export const TicketFinalizationService = {
  /** Returns as soon as the ticket is stored; the prints follow. */
  async finalizeTicket(request: Finalisation): Promise<TicketFinalise> {
    return logFailure('Erreur lors de la finalisation du ticket:', async () => {
      const { cartId, alongside } = request;
      const cart = ticketStore.getSnapshot();
      const absorbed = cartId && cartId === cart.cartId ? cart.absorbedTicketIds : [];
      // A slip that is still being printed is written to its order at its end.
      if (absorbed.length > 0) await Promise.all(absorbed.map((id) => slipsUnderWay.ended(id)));
      const made = ticketOfCart(cartId);
      const edited = TicketService.getTicketById(request.currentPendingTicketId ?? made?.id ?? '');
      if (made && estVente(made) && request.caisseId !== 0) {
        // The first try was stored after all.
        return { ...toTicket(request, made.id), numero: made.numero, table: made.table };
      }

      // Another register has sold the order meanwhile: that sale stays, and the kitchen isn't told twice.
      const soldElsewhere = edited && estVente(edited) ? edited : null;
      const id = soldElsewhere ? RealmService.generateUUID() : (edited?.id ?? request.currentPendingTicketId);
      const built = toTicket(request, id || RealmService.generateUUID());
      const ticket = signLines({ ...built, table: built.table ?? soldElsewhere?.table ?? null }, request);
      const before = [edited, ...absorbed.map(TicketService.getTicketById)].flatMap(
        (order) => order?.lignes.map(toProductionItem) ?? [],
      );
      await TicketService.saveTicket(ticket, (stored) => {
        if (soldElsewhere) stored.quantitesImprimees = soldElsewhere.quantitesImprimees;
        endOrders(absorbed, stored);
        if (ticket.termine === 1) {
          countCash(stored, ticket.paiements);
          saveSeparationConvives(stored.id, null);
        }
        alongside?.(stored);
      });
      for (const id of absorbed)
        tellOthers('[MultiCaisse] Erreur sync fusion de tickets:', 'TICKET_DELETED', () =>
          TicketService.getTicketById(id) ? null : { id },
        );

      const stored = TicketService.getTicketById(ticket.id);
      const finalised = {
        ...ticket,
        numero: stored?.numero ?? null,
        table: stored?.table ?? ticket.table,
      };
      printLater(finalised, request, before);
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
  _mettreEnFileImpressions: printQueue.add,
  plafonner,

  _isCashMode: estEspeces,

  _openDrawerForCashPayment: openRegisterDrawer,
};
