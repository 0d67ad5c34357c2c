import type { Ticket } from '../../data/records';
import type { TicketSyncPayload } from '../toSyncPayload';

const HOUR_MS = 3_600_000;

/** When a sale was made, within its hour: that stays when its date is corrected at one register. */
export const momentOf = (dateCreation: Date): number => dateCreation.getTime() % HOUR_MS;

/** By which registers know a sale, whatever its id is at each of them. */
export const nameOfSale = ({ numero, dateCreation }: Pick<Ticket, 'numero' | 'dateCreation'>): string =>
  `${numero} ${momentOf(dateCreation)}`;

/**
 * Whether two sales of one order with one number are two: a register that was restored from an older backup gives its
 * last numbers again, and may sell a table that it had sold.
 */
export function isSameSale(
  sale: Ticket,
  { dateCreation, paiements }: Partial<Pick<TicketSyncPayload, 'dateCreation' | 'paiements'>>,
): boolean {
  if (!dateCreation || momentOf(new Date(dateCreation)) === momentOf(sale.dateCreation)) return true;
  const ours = sale.paiements.map(({ id }) => id);
  const theirs = (paiements ?? []).map(({ id }) => id);
  // Both may have what was paid in advance. Only two sales have each brought money that the other one lacks.
  return ours.every((id) => theirs.includes(id)) || theirs.every((id) => ours.includes(id));
}
