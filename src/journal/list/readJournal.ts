import { compterArticles } from '../../data/compterArticles';
import { RealmService } from '../../data/RealmService';
import type { Ticket } from '../../data/records';
import { atLeast, atMost, both, contains, isNot, oneOf } from '../../data/store/conditions';
import type { Query } from '../../data/store/ObjectStore';
import { nextTurn } from '../../platform/time/nextTurn';
import { estRenduAnnule } from '../../tickets/estRenduAnnule';
import { modeDePaiement } from '../preview/modeDePaiement';
import type { JournalRow } from './JournalRow';
import { idsOfNextPage, nextPage } from './nextPage';

const IN_A_STEP = 5;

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

function salesOf({ startDate, endDate, text }: JournalSearch): Query<'Ticket'> {
  const sales = RealmService.getReadable()
    .all('Ticket')
    .where({ dateCreation: both(atLeast(startDate), atMost(endDate)), codecaisse: isNot(0) });
  const piece = text.trim();
  return piece ? sales.whereAny([{ numero: contains(piece) }, { caissier: contains(piece) }]) : sales;
}

/** The next page of sales, the newest first. */
export const readJournal = (search: JournalSearch, listed: readonly JournalRow[] = []): JournalRow[] =>
  nextPage(salesOf(search).readAhead('lignes', 'paiements'), listed).map(toRow);

/** The same for a text, which any sale of some years may hold: in small steps, since those found may lie far apart. */
export async function* searchJournal(
  search: JournalSearch,
  listed: readonly JournalRow[],
): AsyncGenerator<JournalRow[]> {
  const ids = await idsOfNextPage(salesOf(search), listed);
  for (let at = 0; at < ids.length; at += IN_A_STEP) {
    const some = { id: oneOf(ids.slice(at, at + IN_A_STEP)) };
    const found = RealmService.getReadable().all('Ticket').where(some).sortBy('dateCreation', 'descending');
    yield found.readAhead('lignes', 'paiements').toArray().map(toRow);
    await nextTurn();
  }
}
