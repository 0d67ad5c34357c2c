import { compterArticles } from '../../data/compterArticles';
import { RealmService } from '../../data/RealmService';
import type { Ticket } from '../../data/records';
import { atLeast, atMost, both, contains, isNot } from '../../data/store/conditions';
import { modeDePaiement } from '../preview/modeDePaiement';
import type { JournalRow } from './JournalRow';

export const PAGE = 50;

export type JournalSearch = {
  /** Both ends belong to the period. */
  readonly startDate: Date;
  readonly endDate: Date;
  /** A piece of the ticket's number or of the cashier's name. */
  readonly text: string;
};

export const toRow = (ticket: Ticket): JournalRow => ({
  id: ticket.id,
  numero: ticket.numero,
  dateCreation: ticket.dateCreation,
  caissier: ticket.caissier,
  table: ticket.table,
  totalTTC: ticket.totalTTC,
  annule: ticket.annule === true,
  nbArticles: compterArticles(ticket.lignes),
  paiements: ticket.paiements.map(({ typePaiement, modePaiementId }) => ({
    typePaiement,
    modePaiement: modeDePaiement(modePaiementId),
  })),
});

/** The next page of sales, the newest first. It goes on after the last one listed, whatever was sold meanwhile. */
export function readJournal(
  { startDate, endDate, text }: JournalSearch,
  listed: readonly JournalRow[] = [],
): JournalRow[] {
  const until = listed.at(-1)?.dateCreation ?? endDate;
  const sameInstant = listed.filter(({ dateCreation }) => dateCreation.getTime() === until.getTime());
  const known = new Set(sameInstant.map(({ id }) => id));
  const sales = RealmService.getReadable()
    .all('Ticket')
    .where({ dateCreation: both(atLeast(startDate), atMost(until)), codecaisse: isNot(0) });
  const piece = text.trim();
  const found = piece ? sales.whereAny([{ numero: contains(piece) }, { caissier: contains(piece) }]) : sales;
  return found
    .sortBy('dateCreation', 'descending')
    .limit(PAGE + known.size)
    .readAhead('lignes', 'paiements')
    .toArray()
    .filter(({ id }) => !known.has(id))
    .slice(0, PAGE)
    .map(toRow);
}
