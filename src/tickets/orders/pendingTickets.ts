import { answerOr } from '../../data/answerOr';
import { RealmService } from '../../data/RealmService';
import type { Ticket } from '../../data/records';
import type { Query } from '../../data/store/ObjectStore';
import { estVente } from '../estVente';
import { normaliserCode } from './normaliserCode';

/** What tells an order that isn't paid yet from every other ticket. */
export const EN_ATTENTE = { codecaisse: 0, termine: 0 } as const;

export type Table = string | number;

const pending = () => RealmService.getReadable().all('Ticket').where(EN_ATTENTE);

/** The oldest first. */
function ofTable(tickets: Query<'Ticket'>, table: Table): Ticket[] {
  const code = normaliserCode(String(table));
  return tickets
    .sortBy('dateCreation')
    .toArray()
    .filter((ticket) => ticket.table !== null && normaliserCode(ticket.table) === code);
}

/** Finds the orders that wait to be paid. "T2" is "t2", but "07" isn't "7". */
export const pendingTickets = {
  /** The newest one. */
  findPendingTicketForTable(table: Table): Ticket | null {
    return answerOr(
      null,
      'Erreur lors de la recherche du ticket en attente:',
      () => ofTable(pending(), table).at(-1) ?? null,
    );
  },

  /** The oldest first. */
  findPendingTicketsForTable(table: Table): Ticket[] {
    return answerOr([], 'Erreur lors de la recherche des tickets en attente de la table:', () =>
      ofTable(pending(), table),
    );
  },

  /** The oldest ticket of the table that isn't finished, whichever register it belongs to. */
  findOpenTicketForTable(table: Table): Ticket | null {
    return answerOr(
      null,
      'Erreur lors de la recherche du ticket ouvert:',
      () => ofTable(RealmService.getReadable().all('Ticket').where({ termine: 0 }), table)[0] ?? null,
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
        .map(({ id, numero, table, dateCreation, dateModification, totalTTC, commentaire, lignes }) => ({
          id,
          numero,
          table,
          dateCreation,
          dateModification,
          totalTTC,
          commentaire,
          lignesCount: lignes.length,
        })),
    );
  },
};
