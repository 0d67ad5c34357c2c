import { initialState } from '../cart/TicketState';
import { ticketReducer } from '../cart/ticketReducer';
import { generateUUID } from '../data/generateUUID';
import { RealmService } from '../data/RealmService';
import { writeTicket } from '../tickets/writeTicket';
import { toTicket } from './finalising/toTicket';

const OVER = Symbol('rehearsal');

/**
 * Goes through what it takes to store a sale, and undoes it before anything leaves the page: the browser and SQLite
 * prepare all that at its first use, and the first guest of the day needn't wait for it.
 */
export function rehearseSale(): void {
  const realm = RealmService.getRealm();
  const article = { id: '', nom: '', prix: 1, sousArticles: [{ libelle: '', quantite: 1, prixUnitaire: 1 }] };
  const cart = ticketReducer(initialState, {
    type: 'ADD_ITEM',
    payload: { article, quantity: 1, tauxTva: 1 },
  });
  const paiements = [{ montant: cart.total, modePaiement: { id: '' } }];
  const ticket = toTicket({ ...cart, paiements }, generateUUID());
  try {
    realm.write(() => {
      writeTicket(realm, { ...ticket, numero: '-' }, new Date());
      throw OVER;
    });
  } catch (error) {
    if (error !== OVER) throw error;
  }
}
