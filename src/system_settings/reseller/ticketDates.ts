import { AccountingDateService } from '../../data/dates/AccountingDateService';
import { startOfDay } from '../../data/dates/days';
import { RealmService } from '../../data/RealmService';
import type { Ticket } from '../../data/records';
import { isNot } from '../../data/store/conditions';
import { ticketNumbers } from '../../tickets/ticketNumbers';

/** The sales with these numbers, of whichever register; both ends belong to it. */
export type TicketRange = { readonly start: number; readonly end: number };

/** The whole number that a text begins with; what follows doesn't matter. */
export function readNumber(text: string): number | null {
  const number = Number.parseInt(text, 10);
  return Number.isNaN(number) ? null : number;
}

/** The number that the register itself counts: 40 of "01-0040". */
export const { extractSequenceNumber } = ticketNumbers;

/** Orders on hold have no number yet. */
function* ticketsOf({ start, end }: TicketRange): Generator<Ticket> {
  for (const ticket of RealmService.getReadable()
    .all('Ticket')
    .where({ codecaisse: isNot(0) })) {
    const number = extractSequenceNumber(ticket.numero);
    if (number !== null && number >= start && number <= end) yield ticket;
  }
}

export function countTickets(range: TicketRange): number {
  let count = 0;
  for (const _ of ticketsOf(range)) count++;
  return count;
}

/**
 * Gives these sales and their payments another business day, inside the caller's write transaction. Each keeps its time
 * of day: what was made after midnight, before the next business day, goes to the morning after.
 */
export function moveTickets(range: TicketRange, day: Date) {
  const { hour, minute } = AccountingDateService.getDayStartTime();
  const midnight = startOfDay(day);
  const moved = (date: Date) => {
    const isNight = date.getHours() * 60 + date.getMinutes() < hour * 60 + minute;
    const to = new Date(day.getFullYear(), day.getMonth(), day.getDate() + (isNight ? 1 : 0));
    to.setHours(date.getHours(), date.getMinutes(), date.getSeconds(), date.getMilliseconds());
    return to;
  };
  const count = { tickets: 0, payments: 0 };
  // Read whole first: what is being changed may leave its place.
  for (const ticket of [...ticketsOf(range)]) {
    count.tickets++;
    ticket.dateCreation = moved(ticket.dateCreation);
    // The day's figures find a sale by that very instant.
    ticket.dateComptable = midnight;
    for (const paiement of ticket.paiements) {
      paiement.date = moved(paiement.date);
      count.payments++;
    }
  }
  return count;
}
