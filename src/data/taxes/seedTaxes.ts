import type { PackFiscal } from '../PACKS_FISCAUX';
import { QL_DEFAULT_IDS } from '../QL_DEFAULT_IDS';
import type { ObjectStore } from '../store/ObjectStore';
import { packFiscal } from './packFiscal';

/**
 * Adds the taxes of a country inside the caller's write transaction, under the identifiers that are the same on
 * every register, or under what `idFor` makes of them.
 */
export function createTaxes(realm: ObjectStore, pack: PackFiscal, idFor = (id: string) => id): void {
  const now = new Date();
  for (const { idKey, ...taxe } of pack.taxes) {
    realm.create('Taxe', {
      id: idFor(QL_DEFAULT_IDS[idKey]),
      ...taxe,
      actif: true,
      referenceComptable: '',
      inclureDansPrix: true,
      dateCreation: now,
      dateModification: now,
    });
  }
}

/** Gives a register without any tax those of its country. Runs inside the caller's write transaction. */
export function seedTaxes(realm: ObjectStore, pays: string): void {
  if (!realm.all('Taxe').exists()) createTaxes(realm, packFiscal(pays));
}
