import { whenCartIsFree } from '../../cart/operation/whenCartIsFree';
import { inCatalogueQueue } from '../../cloud/catalogueQueue';
import { RealmService } from '../../data/RealmService';
import type { PaiementTicket, SessionCaisse } from '../../data/records';
import { oneOf } from '../../data/store/conditions';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { writeSurely } from '../../data/writeSurely';
import { sessionOuverte } from '../../tickets/tiroir/sessionOuverte';
import { nomsDe } from '../../tickets/tiroir/sessions';
import { tiroir } from '../../tickets/tiroir/tiroir';
import { estPiloteParBo } from './estPiloteParBo';

function paiementsDe(realm: ObjectStore, session: SessionCaisse): PaiementTicket[] {
  const named = { sessionCaisseId: oneOf(nomsDe(session)) };
  // Earlier versions noted the session on the sale alone.
  const ofSales = realm
    .all('Ticket')
    .where(named)
    .toArray()
    .flatMap(({ paiements }) => paiements);
  return [...realm.all('PaiementTicket').where(named), ...ofSales];
}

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
        // Another register may bring back what the drawer has counted.
        if (session) tiroir.retenir(realm, paiementsDe(realm, session));
        realm.deleteAll('Ticket', 'LigneTicket', 'PaiementTicket');
      }, 'rebuild');
      return true;
    }),
  );
}
