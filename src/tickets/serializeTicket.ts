import { RealmService } from '../data/RealmService';
import { suiviOf } from './copies/memory';
import { readTicket } from './readTicket';
import { type TicketSyncPayload, toSyncPayload } from './toSyncPayload';

/** The whole ticket as the other registers get it; null when there is none with this id. */
export function serializeTicket(id: string): TicketSyncPayload | null {
  const ticket = readTicket(id);
  return ticket && { ...toSyncPayload(ticket), suivi: suiviOf(RealmService.getReadable(), id) };
}
