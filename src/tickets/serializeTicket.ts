/*
 * Gathers a ticket and what is known around it into one payload. The ticket is read and turned
 * into plain values first; the notes, articles and payment modes are then looked up from those
 * values and the order, and travel together under `suivi`. It only reads from the store.
 */
import { RealmService } from '../data/RealmService';
import { articlesSold } from './copies/articlesSold';
import { suiviOf } from './copies/notes';
import { preparationOf } from './copies/preparation';
import { orderOfTicket } from './copies/storedOrders';
import { estVente } from './estVente';
import { readTicket } from './readTicket';
import { type TicketSyncPayload, toSyncPayload } from './toSyncPayload';

/** The whole ticket as the other registers get it; null when there is none with this id. */
export function serializeTicket(id: string): TicketSyncPayload | null {
  const ticket = readTicket(id);
  if (!ticket) return null;
  const realm = RealmService.getReadable();
  // A sale has no order here, so the calls below get undefined and `preparation` is left out.
  const order = estVente(ticket) ? undefined : orderOfTicket(realm, realm.find('Ticket', id)!);
  const payload = toSyncPayload(ticket);
  const suivi = suiviOf(realm, id, order);
  const articles = articlesSold(realm, payload.lignes, order);
  // Nobody orders more of a sale.
  const preparation = order && preparationOf(realm, Object.keys(articles));
  const { utilisateur: operateur } = ticket;
  const modes = Object.fromEntries(
    payload.paiements.flatMap(({ modePaiementId }) => {
      // A mode that isn't found is skipped, so `modes` may name fewer than the payments do.
      const mode = realm.find('ModePaiement', modePaiementId ?? '');
      return mode ? [[mode.id, { libelle: mode.libelle, type: mode.type }]] : [];
    }),
  );
  // What is worked out here comes after the spread and wins over a noted field of the same name.
  return { ...payload, suivi: { ...suivi, articles, operateur, modes, ...(preparation && { preparation }) } };
}
