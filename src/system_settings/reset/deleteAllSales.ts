import { whenCartIsFree } from '../../cart/operation/whenCartIsFree';
import { inCatalogueQueue } from '../../cloud/catalogueQueue';
import { RealmService } from '../../data/RealmService';
import { writeSurely } from '../../data/writeSurely';
import { sessionOuverte } from '../../tickets/tiroir/sessionOuverte';
import { nomDe } from '../../tickets/tiroir/sessions';
import { tiroir } from '../../tickets/tiroir/tiroir';
import { estPiloteParBo } from './estPiloteParBo';

/**
 * Deletes all sales and orders on hold, but neither their numbers, the cash session nor the cart. False when the back
 * office has taken that over meanwhile.
 */
export function deleteAllSales(): Promise<boolean> {
  return whenCartIsFree(() =>
    inCatalogueQueue(async () => {
      if (await estPiloteParBo()) return false;
      await writeSurely(() => {
        const realm = RealmService.getRealm();
        const session = sessionOuverte();
        const sessionCaisseId = session && nomDe(session);
        // Another register may bring back what the drawer has counted.
        if (session) tiroir.retenir(realm, realm.all('PaiementTicket').where({ sessionCaisseId }).toArray());
        realm.deleteAll('Ticket', 'LigneTicket', 'PaiementTicket');
      }, 'rebuild');
      return true;
    }),
  );
}
