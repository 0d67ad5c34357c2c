import { answerOr } from '../data/answerOr';
import { RealmService } from '../data/RealmService';
import type { Ticket } from '../data/records';
import type { CartItem } from '../sale/cart/CartItem';
import { ticketStore } from '../sale/cart/ticketStore';
import { paiementsDuTicket } from './collected/paiementsDuTicket';
import { deserializeSousArticle } from './orders/ligneEnPanier';
import { lignesVendables, mergeIntoCart, openInCart, openPayments } from './orders/openOrder';
import { remiseGlobaleDuTicket } from './orders/remiseGlobaleDuTicket';
import { restoreRemiseGlobale } from './orders/restoreRemiseGlobale';
import { readTicket } from './readTicket';
import { estVente } from './ticket/estVente';

type Table = string | number;

/** What is missing from an order that was opened: its articles were deleted from the catalogue. */
export type LignesRetirees = { readonly nombre: number; readonly quantite: number; readonly montant: number };

type Opening = { readonly onLignesRetirees?: (lignes: LignesRetirees) => void };

const pending = () => RealmService.getReadable().all('Ticket').where({ codecaisse: 0, termine: 0 });
const ofTable = (table: Table) => pending().where({ table: String(table) });

/** Reads the order, lets the cart take it, and tells what could not be taken. Null when the order holds nothing. */
function open(
  ticket: Ticket | null,
  { onLignesRetirees }: Opening,
  take: (id: string) => void,
): Ticket | null {
  if (!ticket || ticket.lignes.length === 0) return null;
  take(ticket.id);
  const retirees = TicketLoadingService.resumerLignesOrphelines(ticket);
  if (retirees.nombre > 0) onLignesRetirees?.(retirees);
  return ticket;
}

/** The orders that wait to be paid, on their tables or without one: finds them and brings them back into the cart. */
export const TicketLoadingService = {
  deserializeSousArticle,
  restoreRemiseGlobale,

  /** The newest one. */
  findPendingTicketForTable(table: Table): Ticket | null {
    return answerOr(null, 'Erreur lors de la recherche du ticket en attente:', () =>
      ofTable(table).sortBy('dateCreation', 'descending').first(),
    );
  },

  /** The oldest first. */
  findPendingTicketsForTable(table: Table): Ticket[] {
    return answerOr([], 'Erreur lors de la recherche des tickets en attente de la table:', () =>
      ofTable(table).sortBy('dateCreation').toArray(),
    );
  },

  /** The oldest ticket of the table that isn't finished, whichever register it belongs to. */
  findOpenTicketForTable(table: Table): Ticket | null {
    return answerOr(null, 'Erreur lors de la recherche du ticket ouvert:', () =>
      RealmService.getReadable()
        .all('Ticket')
        .where({ termine: 0, table: String(table) })
        .sortBy('dateCreation')
        .first(),
    );
  },

  /** Null also when it has been paid meanwhile. */
  findPendingTicketById(id: string | null | undefined): Ticket | null {
    return answerOr(null, 'Erreur lors de la recherche du ticket en attente par id:', () => {
      const ticket = id ? RealmService.getReadable().find('Ticket', id) : null;
      return ticket && !estVente(ticket) ? ticket : null;
    });
  },

  /** The newest first. */
  findPendingTicketsWithoutTable(): Ticket[] {
    return answerOr([], 'Erreur lors de la recherche des tickets en attente sans table:', () =>
      pending().where({ table: null }).sortBy('dateCreation', 'descending').toArray(),
    );
  },

  /** All of them as the list of pending orders shows them, the newest first. */
  loadAllPendingTickets() {
    return answerOr([], 'Erreur lors du chargement des tickets en attente:', () =>
      pending()
        .sortBy('dateCreation', 'descending')
        .toArray()
        .map(({ id, numero, table, dateCreation, dateModification, totalTTC, lignes }) => ({
          id,
          numero,
          table,
          dateCreation,
          dateModification,
          totalTTC,
          lignesCount: lignes.length,
        })),
    );
  },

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
      const named = TicketLoadingService.findPendingTicketById(ticketId);
      if (named && named.table !== String(table)) return null;
      return open(named ?? TicketLoadingService.findPendingTicketForTable(table), opening, (id) => {
        const ticket = readTicket(id)!;
        openInCart(ticket, remiseGlobaleDuTicket(ticket));
        openPayments(ticket);
      });
    });
  },

  /** Replaces what is in the cart by an order that has no table; the cart keeps the table that was chosen for it. */
  loadPendingTicketWithoutTable(ticketId: string, opening: Opening = {}): Ticket | null {
    return answerOr(null, 'Erreur lors du chargement du ticket en attente:', () =>
      open(TicketLoadingService.findPendingTicketById(ticketId), opening, (id) => {
        const ticket = readTicket(id)!;
        openInCart(ticket, restoreRemiseGlobale(ticket, lignesVendables(ticket)));
        openPayments(ticket);
      }),
    );
  },

  /**
   * Puts what is in the cart and this order together, in the cart; nothing is stored yet. The order that the cart
   * already holds stays as it is. Null, and nothing has changed, when the order is no longer there.
   */
  mergeCartWithPendingTicket(ticketId: string, opening: Opening = {}): Ticket | null {
    return answerOr(null, 'Erreur lors de la fusion:', () => {
      const ticket = TicketLoadingService.findPendingTicketById(ticketId);
      if (ticket?.id === ticketStore.getSnapshot().currentPendingTicketId) return ticket;
      return open(ticket, opening, (id) => mergeIntoCart(readTicket(id)!));
    });
  },

  /** Whether taking this table brings two orders together: the one in the cart and the one on the table. */
  checkTableConflict(table: Table, items: readonly CartItem[] | null | undefined) {
    const pendingTicket = TicketLoadingService.findPendingTicketForTable(table);
    const hasPendingTicket = pendingTicket !== null;
    const hasCartItems = Boolean(items?.length);
    return { hasPendingTicket, hasCartItems, hasConflict: hasPendingTicket && hasCartItems, pendingTicket };
  },
};
