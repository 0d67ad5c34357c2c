import type { CartItem } from '../cart/CartItem';
import { answerOr } from '../data/answerOr';
import type { Ticket } from '../data/records';
import { deserializeSousArticle } from '../tickets/orders/ligneEnPanier';
import { normaliserCode } from '../tickets/orders/normaliserCode';
import { lignesVendables, mergeIntoCart, openInCart, openPayments } from '../tickets/orders/openOrder';
import { pendingTickets, type Table } from '../tickets/orders/pendingTickets';
import { remiseGlobaleDuTicket, restoreRemiseGlobale } from '../tickets/orders/remiseGlobaleDuTicket';
import { paiementsDuTicket } from '../tickets/paiementsDuTicket';
import { readTicket, type TicketLu } from '../tickets/readTicket';
import { isInCart } from './moves/ordersOfCart';
import { tableMoves } from './moves/tableMoves';

/** What is missing from an order that was opened: its articles were deleted from the catalogue. */
export type LignesRetirees = { readonly nombre: number; readonly quantite: number; readonly montant: number };

type Opening = { readonly onLignesRetirees?: (lignes: LignesRetirees) => void };

/** Reads the order, lets the cart take it, and tells what could not be taken. Null when the order holds nothing. */
function open(
  ticket: Ticket | null,
  { onLignesRetirees }: Opening,
  take: (order: TicketLu) => void,
): Ticket | null {
  const order = readTicket(ticket?.id ?? '');
  if (!ticket || !order || (order.lignes.length === 0 && order.paiements.length === 0)) return null;
  take(order);
  const retirees = TicketLoadingService.resumerLignesOrphelines(ticket);
  if (retirees.nombre > 0) onLignesRetirees?.(retirees);
  return ticket;
}

/** The orders that wait to be paid, on their tables or without one: finds them and brings them back into the cart. */
export const TicketLoadingService = {
  deserializeSousArticle,
  restoreRemiseGlobale,

  ...pendingTickets,
  ...tableMoves,

  resumerLignesOrphelines({ lignes }: Pick<Ticket, 'lignes'>): LignesRetirees {
    const orphelines = lignes.filter(({ article }) => !article);
    return {
      nombre: orphelines.length,
      quantite: orphelines.reduce((sum, { quantite }) => sum + quantite, 0),
      montant: orphelines.reduce((sum, { prixTotal }) => sum + prixTotal, 0),
    };
  },

  /** The lines of a stored order as the cart would hold them; without those whose article was deleted. */
  convertTicketLinesToCartItems({ id }: Pick<Ticket, 'id'>): CartItem[] {
    const ticket = readTicket(id);
    return ticket ? lignesVendables(ticket) : [];
  },

  convertTicketPayments({ id }: Pick<Ticket, 'id'>) {
    const ticket = readTicket(id);
    return ticket ? paiementsDuTicket(ticket) : [];
  },

  /**
   * Replaces what is in the cart by the order of this table: the one with this id, else the newest. Null, and
   * nothing has changed, when there is none.
   */
  loadPendingTicketForTable(
    table: Table,
    { ticketId, ...opening }: Opening & { readonly ticketId?: string | null } = {},
  ): Ticket | null {
    return answerOr(null, 'Erreur lors du chargement du ticket en attente:', () => {
      const named = pendingTickets.findPendingTicketById(ticketId);
      if (named && normaliserCode(named.table) !== normaliserCode(String(table))) return null;
      return open(named ?? pendingTickets.findPendingTicketForTable(table), opening, (order) => {
        openInCart(order, remiseGlobaleDuTicket(order));
        openPayments(order);
      });
    });
  },

  /** Replaces what is in the cart by an order that has no table; the cart keeps the table that was chosen for it. */
  loadPendingTicketWithoutTable(ticketId: string, opening: Opening = {}): Ticket | null {
    return answerOr(null, 'Erreur lors du chargement du ticket en attente:', () =>
      open(pendingTickets.findPendingTicketById(ticketId), opening, (order) => {
        openInCart(order, restoreRemiseGlobale(order, lignesVendables(order)));
        openPayments(order);
      }),
    );
  },

  /**
   * Puts what is in the cart and this order together, in the cart; nothing is stored yet. An order that the cart
   * already holds stays as it is. Null, and nothing has changed, when the order is no longer there.
   */
  mergeCartWithPendingTicket(ticketId: string, opening: Opening = {}): Ticket | null {
    return answerOr(null, 'Erreur lors de la fusion:', () => {
      const ticket = pendingTickets.findPendingTicketById(ticketId);
      if (ticket && isInCart(ticket.id)) return ticket;
      return open(ticket, opening, mergeIntoCart);
    });
  },

  /** Whether taking this table brings two orders together: the one in the cart and the one on the table. */
  checkTableConflict(table: Table, items: readonly CartItem[] | null | undefined) {
    const pendingTicket = pendingTickets.findPendingTicketForTable(table);
    const hasPendingTicket = pendingTicket !== null;
    const hasCartItems = Boolean(items?.length);
    return { hasPendingTicket, hasCartItems, hasConflict: hasPendingTicket && hasCartItems, pendingTicket };
  },
};
