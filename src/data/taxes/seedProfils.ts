import type { ObjectStore } from '../store/ObjectStore';
import { createProfils } from './createProfils';
import { packFiscal } from './packFiscal';

/**
 * Gives a register without any tax profile those of its country; its taxes must be there. Runs inside the
 * caller's write transaction.
 */
export function seedProfils(realm: ObjectStore, pays: string): void {
  if (!realm.all('ProfilTaxe').exists()) createProfils(realm, packFiscal(pays));
}
