import { RealmService } from '../../data/RealmService';
import { ticketNumbers } from '../../tickets/ticketNumbers';

/** The last number that a register gave a sale, also of one whose counter isn't there yet; 0 before the first. */
export function lastSequenceOf(code: number | null): number {
  return code === null ? 0 : ticketNumbers.getLastNumber(RealmService.getReadable(), code);
}
