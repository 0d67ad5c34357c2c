import { daysLater, startOfDay } from '../../data/dates/days';
import { RealmService } from '../../data/RealmService';
import { atLeast, contains } from '../../data/store/conditions';
import { estVente } from '../estVente';
import { readNotes, type Suivi, suiviOf } from './notes';
import { spelled } from './spelled';
import { ticketIdOf } from './ticketIdOf';

const CORRECTED_DAYS = 30;

const changedSince = (days: number) =>
  RealmService.getReadable()
    .all('SuiviTicket')
    .where({ dateModification: atLeast(daysLater(startOfDay(new Date()), -days)) });

/** The orders that are over since yesterday and weren't sold as a whole: who was away may still have them open. */
export function endedOrders(): { readonly id: string; readonly suivi: Suivi }[] {
  const realm = RealmService.getReadable();
  return changedSince(1)
    .toArray()
    .flatMap(({ id }) => {
      const { order } = readNotes(realm, id);
      return order && !realm.find('Ticket', id) && !realm.find('Ticket', ticketIdOf(realm, id))
        ? [{ id, suivi: suiviOf(realm, id) }]
        : [];
    });
}

/** The ids of the sales that were cancelled, reactivated, refunded or booked anew lately. */
export function correctedSales(): string[] {
  const realm = RealmService.getReadable();
  return changedSince(CORRECTED_DAYS)
    .whereAny([{ contenu: contains(spelled('cancellations')) }, { contenu: contains(spelled('payments')) }])
    .toArray()
    .flatMap(({ id }) => {
      const ticket = realm.find('Ticket', id);
      return ticket && estVente(ticket) ? [id] : [];
    });
}
