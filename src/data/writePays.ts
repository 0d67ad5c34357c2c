import { createDeviseFromCode, createDevisesFor, deviseDuPays } from './money/createDeviseFromCode';
import type { ObjectStore } from './store/ObjectStore';
import { packFiscal } from './taxes/packFiscal';
import { writeSetting } from './writeSetting';

/**
 * Makes this the register's country: its currency, the name of its VAT and exchange rates that fit. Its taxes
 * are seeded apart. Runs inside the caller's write transaction.
 */
export function writePays(realm: ObjectStore, pays: string): void {
  const devise = deviseDuPays(pays);
  writeSetting(realm, 'pays', pays);
  writeSetting(realm, 'devise_defaut', devise);
  writeSetting(realm, 'tva_entreprise', packFiscal(pays).libelleTva);
  if (!realm.all('Devise').exists()) createDevisesFor(realm, devise);
  else if (!realm.all('Devise').where({ code: devise }).exists()) createDeviseFromCode(realm, devise, 1, 0);
}
