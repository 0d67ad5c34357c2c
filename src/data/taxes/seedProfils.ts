import type { PackFiscal } from '../PACKS_FISCAUX';
import { QL_DEFAULT_IDS } from '../QL_DEFAULT_IDS';
import type { ObjectStore } from '../store/ObjectStore';
import { packFiscal } from './packFiscal';

/**
 * Adds the tax profiles of a country and their rules, in the same way as `createTaxes`, which comes first: a
 * rule whose tax is missing is left out.
 */
export function createProfils(realm: ObjectStore, pack: PackFiscal, idFor = (id: string) => id): void {
  const now = new Date();
  const always = { actif: true, dateCreation: now, dateModification: now };
  for (const { idKey, regles, ...profil } of pack.profils) {
    const profilId = idFor(QL_DEFAULT_IDS[idKey]);
    realm.create('ProfilTaxe', { id: profilId, ...profil, ...always });
    regles.forEach(({ id, taxeCode, condition }, position) => {
      const taxe = realm.all('Taxe').where({ code: taxeCode }).first();
      if (!taxe) return;
      const ordre = position + 1;
      realm.create('ProfilTaxeRegle', {
        id: idFor(id),
        profilId,
        taxeId: taxe.id,
        condition,
        ordre,
        ...always,
      });
    });
  }
}

/**
 * Gives a register without any tax profile those of its country; its taxes must be there. Runs inside the
 * caller's write transaction.
 */
export function seedProfils(realm: ObjectStore, pays: string): void {
  if (!realm.all('ProfilTaxe').exists()) createProfils(realm, packFiscal(pays));
}
