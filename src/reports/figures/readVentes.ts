import { RealmService } from '../../data/RealmService';
import { atLeast, atMost, below, both, isNot } from '../../data/store/conditions';
import type { Query } from '../../data/store/ObjectStore';
import { pauseWhenDue } from '../pauseWhenDue';
import { copyVentes } from './copyVentes';
import type { Vente } from './Vente';

/** The sales of a business day, named by its midnight, or those made between two instants, both included. */
export type SaleSelection = { readonly dateComptable: Date } | { readonly start: Date; readonly end: Date };

const DAY = 86_400_000;

/** All finished sales, also cancelled ones. */
export function finishedTickets(selection: SaleSelection): Query<'Ticket'> {
  const tickets = RealmService.getReadable()
    .all('Ticket')
    .where({ statut: 'finalise', codecaisse: isNot(0) });
  if ('dateComptable' in selection) return tickets.where({ dateComptable: selection.dateComptable });
  return tickets.where({ dateCreation: both(atLeast(selection.start), atMost(selection.end)) });
}

/** Asked for day by day, since a single answer takes long for a year. */
function* inParts(tickets: Query<'Ticket'>, selection: SaleSelection): Generator<Query<'Ticket'>> {
  if ('dateComptable' in selection) yield tickets;
  else
    for (let from = selection.start.getTime(); from <= selection.end.getTime(); from += DAY)
      yield tickets.where({ dateCreation: both(atLeast(new Date(from)), below(new Date(from + DAY))) });
}

/**
 * The reader under every figure: all finished sales of the selection, also cancelled ones, in the order of the
 * tickets. It reads in slices, while the register goes on selling; what is sold, changed or deleted meanwhile is read
 * again, so that the answer shows the sales as they are at the moment when it comes.
 */
export async function readVentes(selection: SaleSelection): Promise<readonly Vente[]> {
  const realm = RealmService.getReadable();
  const selected = finishedTickets(selection);
  const ventes = new Map<string, Vente>();
  const touched = new Set<string>();
  let isReloaded = false;
  const stopListening = realm.all('Ticket').listen(({ inserted, changed, deleted }) => {
    for (const { id } of [...inserted, ...changed]) touched.add(id);
    for (const id of deleted) touched.add(id);
    isReloaded ||= inserted.length + changed.length + deleted.length === 0;
  });
  try {
    const copy = copyVentes(realm);
    const pause = pauseWhenDue();
    for (const part of inParts(selected, selection)) {
      for (const ticket of part) {
        if (ticket.isValid) ventes.set(ticket.id, copy(ticket));
        await pause();
      }
      await pause();
    }
    for (const id of touched) {
      touched.delete(id);
      const ticket = selected.where({ id }).first();
      if (ticket) ventes.set(id, copy(ticket));
      else ventes.delete(id);
      await pause();
    }
  } finally {
    stopListening();
  }
  return isReloaded ? readVentes(selection) : [...ventes.values()];
}
