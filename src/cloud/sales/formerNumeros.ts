import { RealmService } from '../../data/RealmService';
import type { Query } from '../../data/store/ObjectStore';
import { codeCaisse } from '../../tickets/codeCaisse';
import { ticketNumbers } from '../../tickets/ticketNumbers';

/**
 * The numbers that this register has given under its former codes, of which there are any among these tickets. Another
 * register may have such a code now: it began its own sales after them.
 */
export function formerNumeros(tickets: Query<'Ticket'>): string[] {
  const own = codeCaisse();
  return [...ticketNumbers.getLastNumbers(RealmService.getReadable())]
    .filter(([code]) => code !== own && tickets.where({ codecaisse: code }).exists())
    .flatMap(([code, last]) =>
      Array.from({ length: last }, (_, at) => ticketNumbers.formatTicketNumber(code, at + 1)),
    );
}
