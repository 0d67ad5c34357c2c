import type { ObjectStore } from '../../data/store/ObjectStore';
import { codeCaisse } from '../codeCaisse';
import { ticketEvents } from '../ticketEvents';
import { ticketNumbers } from '../ticketNumbers';
import type { TicketSyncPayload } from '../toSyncPayload';
import { readNotes } from './notes';

/**
 * Whether the sale is of a cash session that came here with a backup, and older than that: its register is lost, and
 * this one has taken its place. One that goes on selling sends its own sales.
 */
function isOfLostRegister(
  realm: ObjectStore,
  { sessionCaisseId, dateCreation, codeCaisse: code }: TicketSyncPayload,
): boolean {
  const session = sessionCaisseId ? realm.find('SessionCaisse', sessionCaisseId) : null;
  const restoredAt = session && realm.find('SuiviTicket', session.id)?.dateModification;
  if (!restoredAt || !dateCreation || new Date(dateCreation) > restoredAt) return false;
  // Others may have begun with the same backup.
  return (readNotes(realm, session.id).restoredAs ?? code) === code;
}

/**
 * Another register has brought a sale. One that was this register's own, or counts as that, may have been lost before
 * the back office had it.
 */
export function takeBack(realm: ObjectStore, sale: TicketSyncPayload): void {
  const { codeCaisse: code, numero } = sale;
  const isOwn = code === codeCaisse();
  if (!isOwn && !isOfLostRegister(realm, sale)) return;
  const sequence = ticketNumbers.extractSequenceNumber(numero) ?? 0;
  if (!isOwn && sequence > ticketNumbers.getSequenceCounter(realm, code))
    ticketNumbers.setSequenceCounter(realm, code, sequence);
  ticketEvents.emit('cameBack');
}
