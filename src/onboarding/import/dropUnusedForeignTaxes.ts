import { PACKS_FISCAUX, type PackFiscal } from '../../data/PACKS_FISCAUX';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { packFiscal } from '../../data/taxes/packFiscal';

/**
 * Makes room for the taxes of this country: those that the register was given for another one go, as long as
 * nobody has changed them or put a family under them. Runs inside the caller's write transaction.
 */
export function dropUnusedForeignTaxes(realm: ObjectStore, pays: string): void {
  if (realm.all('Famille').exists()) return;
  const stored = new Map(
    realm
      .all('Taxe')
      .toArray()
      .map(({ code, taux }) => [code, taux]),
  );
  const isStored = ({ taxes }: PackFiscal) =>
    taxes.length === stored.size && taxes.every(({ code, taux }) => stored.get(code) === taux);
  const own = packFiscal(pays);
  if (Object.values(PACKS_FISCAUX).some((pack) => pack !== own && isStored(pack))) {
    realm.deleteAll('Taxe', 'ProfilTaxe', 'ProfilTaxeRegle', 'FamilleProfilTaxe');
  }
}
