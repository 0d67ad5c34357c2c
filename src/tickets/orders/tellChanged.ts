import { RealmService } from '../../data/RealmService';
import { tellOthers } from '../../data/tellOthers';
import { suiviOf } from '../copies/notes';
import { TicketService } from '../TicketService';
import { ticketEvents } from '../ticketEvents';

/** Tells the backup and the other registers of orders that have changed or ended, and of those that are new. */
export function tellChanged(failure: string, ids: readonly string[], created: readonly string[] = []): void {
  ticketEvents.emit('unsaved');
  const realm = RealmService.getReadable();
  for (const id of ids)
    if (realm.find('Ticket', id))
      tellOthers(failure, 'TICKET_UPDATED', () => TicketService._serializeTicketForSync(id));
    else tellOthers(failure, 'TICKET_DELETED', () => ({ id, suivi: suiviOf(realm, id) }));
  for (const id of created)
    tellOthers(failure, 'TICKET_CREATED', () => TicketService._serializeTicketForSync(id));
}
