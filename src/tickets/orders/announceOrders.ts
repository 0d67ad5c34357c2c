import { RealmService } from '../../data/RealmService';
import { tellOthers } from '../../data/tellOthers';
import { suiviOf } from '../copies/notes';
import { TicketService } from '../TicketService';
import { ticketEvents } from '../ticketEvents';

type Change = 'TICKET_CREATED' | 'TICKET_UPDATED';

/** Tells the backup and the other registers which orders have ended, and which have changed and how. */
export function announceOrders(
  failure: string,
  ended: readonly string[],
  changed: Readonly<Record<string, Change>> = {},
): void {
  ticketEvents.emit('unsaved');
  for (const id of ended)
    tellOthers(failure, 'TICKET_DELETED', () => ({ id, suivi: suiviOf(RealmService.getReadable(), id) }));
  for (const [id, type] of Object.entries(changed))
    tellOthers(failure, type, () => TicketService._serializeTicketForSync(id));
}
