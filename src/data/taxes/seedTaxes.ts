import type { ObjectStore } from '../store/ObjectStore';
import { createTaxes } from './createTaxes';
import { packFiscal } from './packFiscal';

/** Gives a register without any tax those of its country. Runs inside the caller's write transaction. */
export function seedTaxes(realm: ObjectStore, pays: string): void {
  if (!realm.all('Taxe').exists()) createTaxes(realm, packFiscal(pays));
}
