import { compterArticles } from '../../data/compterArticles';
import { RealmService } from '../../data/RealmService';
import type { Ticket } from '../../data/records';
import { atLeast, atMost, both, contains, isNot } from '../../data/store/conditions';
import { estRenduAnnule } from '../../tickets/estRenduAnnule';
import { modeDePaiement } from '../preview/modeDePaiement';
import type { JournalRow } from './JournalRow';
import { nextPage } from './nextPage';

const WEEK = 7 * 86_400_000;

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
  paiements: ticket.paiements
    .filter((paiement) => !estRenduAnnule(paiement))
    .map(({ typePaiement, modePaiementId }) => ({
      typePaiement,
      modePaiement: modeDePaiement(modePaiementId),
    })),
});

/** Whoever looks for a text goes through all sales of the period: week by week, the newest first. */
export function* searchSteps(search: JournalSearch, listed: readonly JournalRow[]): Generator<JournalSearch> {
  const { startDate, text } = search;
  if (!text.trim()) return yield search;
  let endDate = listed.at(-1)?.dateCreation ?? search.endDate;
  for (; endDate >= startDate; endDate = new Date(endDate.getTime() - WEEK))
    yield {
      text,
      endDate,
      startDate: new Date(Math.max(startDate.getTime(), endDate.getTime() - WEEK + 1)),
    };
}

/** The next page of sales, the newest first. */
export function readJournal(
  { startDate, endDate, text }: JournalSearch,
  listed: readonly JournalRow[] = [],
): JournalRow[] {
  const sales = RealmService.getReadable()
    .all('Ticket')
    .where({ dateCreation: both(atLeast(startDate), atMost(endDate)), codecaisse: isNot(0) })
    .readAhead('lignes', 'paiements');
  const piece = text.trim();
  const found = piece ? sales.whereAny([{ numero: contains(piece) }, { caissier: contains(piece) }]) : sales;
  return nextPage(found, listed).map(toRow);
}
