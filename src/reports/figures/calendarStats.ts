/*
 * Adds up sales by calendar day in one synchronous pass, so no other code runs between two sales.
 * One entry per day is made beforehand, which keeps days without sales in the answer, and each
 * sale is then added both to its day and to the totals.
 */
import { daysLater, startOfDay } from '../../data/dates/days';
import { arrondiCentime } from '../../data/money/roundToStep';
import { montantDeVente, moyenne } from './montants';
import { finishedTickets } from './readVentes';

export type CalendarStats = {
  readonly totalCA: number;
  readonly totalTickets: number;
  readonly totalArticles: number;
  readonly panierMoyen: number;
  readonly prixMoyenParArticle: number;
  /** By calendar day, also those without a sale. */
  readonly jours: readonly { readonly date: Date; readonly tickets: number; readonly ca: number }[];
};

/** The sales of some whole calendar days, read at once. */
export function calendarStats(first: Date, days: number): CalendarStats {
  const jours = Array.from({ length: days }, (_, day) => ({
    date: daysLater(first, day),
    tickets: 0,
    ca: 0,
  }));
  // The query includes both ends, so the last instant is one millisecond before the following
  // midnight: 7 days from Monday end on Sunday at 23:59:59.999.
  const end = new Date(daysLater(first, days).getTime() - 1);
  let ca = 0;
  let tickets = 0;
  let articles = 0;
  for (const ticket of finishedTickets({ start: first, end })) {
    if (ticket.annule) continue;
    const montant = montantDeVente(ticket);
    const time = startOfDay(ticket.dateCreation).getTime();
    // Found only if `first` is a midnight, since sales are looked up by the start of their day.
    const jour = jours.find(({ date }) => date.getTime() === time)!;
    jour.tickets++;
    jour.ca += montant;
    tickets++;
    ca += montant;
    for (const { quantite } of ticket.lignes) articles += quantite;
  }
  return {
    totalCA: arrondiCentime(ca),
    totalTickets: tickets,
    totalArticles: articles,
    panierMoyen: moyenne(ca, tickets),
    prixMoyenParArticle: moyenne(ca, articles),
    jours: jours.map((jour) => ({ ...jour, ca: arrondiCentime(jour.ca) })),
  };
}
