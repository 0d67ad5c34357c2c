import { RealmService } from '../../data/RealmService';
import { atLeast, atMost, both, isNot } from '../../data/store/conditions';
import type { Query } from '../../data/store/ObjectStore';
import { pauseWhenDue } from '../pauseWhenDue';
import type { Reading } from '../Reading';
import { copyVentes } from './copyVentes';
import type { Vente } from './Vente';

/** The sales of a business day, named by its midnight, or those made between two instants, both included. */
export type SaleSelection = { readonly dateComptable: Date } | { readonly start: Date; readonly end: Date };

/** Two hours: their sales may lie in many places of a large file, for which the page stands still. */
const PART = 7_200_000;

/** Each register hears of sales in another order, and all show the same figures in the same one. */
const byTime = (a: Vente, b: Vente) =>
  a.dateCreation.getTime() - b.dateCreation.getTime() || (a.id < b.id ? -1 : 1);

/** All finished sales, also cancelled ones. */
export function finishedTickets(selection: SaleSelection): Query<'Ticket'> {
  const tickets = RealmService.getReadable()
    .all('Ticket')
    .where({ statut: 'finalise', codecaisse: isNot(0) });
  if ('dateComptable' in selection) return tickets.where({ dateComptable: selection.dateComptable });
  return tickets.where({ dateCreation: both(atLeast(selection.start), atMost(selection.end)) });
}

/**
 * Asked for in small parts, since a single answer takes long for a year. Each stands for itself: beside the limits of the
 * year, SQLite would go by those.
 */
function* inParts(selection: SaleSelection): Generator<SaleSelection> {
  if ('dateComptable' in selection) return yield selection;
  const end = selection.end.getTime();
  for (let from = selection.start.getTime(); from <= end; from += PART)
    yield { start: new Date(from), end: new Date(Math.min(from + PART - 1, end)) };
}

/**
 * The reader under every figure: all finished sales of the selection, also cancelled ones, the oldest first. It reads in
 * slices, while the register goes on selling; what is sold, changed or deleted meanwhile is read again, so that the answer
 * shows the sales as they are at the moment when it comes.
 */
export async function readVentes(selection: SaleSelection, reading?: Reading): Promise<readonly Vente[]> {
  const realm = RealmService.getReadable();
  const selected = finishedTickets(selection);
  const ventes = new Map<string, Vente>();
  const touched = new Set<string>();
  let isReloaded = false;
  const following = [
    realm.all('Ticket').listen(({ inserted, changed, deleted }) => {
      for (const { id } of [...inserted, ...changed]) touched.add(id);
      for (const id of deleted) touched.add(id);
      isReloaded ||= inserted.length + changed.length + deleted.length === 0;
    }),
    // Its payments have moved to another one, and no sale says so.
    realm.all('ModePaiement').listen(({ deleted }) => {
      isReloaded ||= deleted.length > 0;
    }),
  ];
  try {
    const copy = copyVentes(realm);
    const pause = pauseWhenDue();
    const parts = [...inParts(selection)];
    for (const [place, part] of parts.entries()) {
      reading?.onProgress(place / parts.length);
      for (const ticket of finishedTickets(part)) {
        if (ticket.isValid) ventes.set(ticket.id, copy(ticket));
        await pause();
        reading?.signal.throwIfAborted();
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
    for (const stop of following) stop();
  }
  return isReloaded ? readVentes(selection, reading) : [...ventes.values()].sort(byTime);
}
