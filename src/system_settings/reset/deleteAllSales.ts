import { whenCartIsFree } from '../../cart/operation/whenCartIsFree';
import { inCatalogueQueue } from '../../cloud/catalogueQueue';
import { RealmService } from '../../data/RealmService';
import { writeSurely } from '../../data/writeSurely';
import { estPiloteParBo } from './estPiloteParBo';

/**
 * Deletes all sales and orders on hold, but neither their numbers, the cash session nor the cart. False when the back
 * office has taken that over meanwhile.
 */
export function deleteAllSales(): Promise<boolean> {
  return whenCartIsFree(() =>
    inCatalogueQueue(async () => {
      if (await estPiloteParBo()) return false;
      await writeSurely(
        () => RealmService.getRealm().deleteAll('Ticket', 'LigneTicket', 'PaiementTicket'),
        'rebuild',
      );
      return true;
    }),
  );
}
