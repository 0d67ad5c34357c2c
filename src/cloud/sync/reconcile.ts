import { QL_DEFAULT_IDS } from '../../data/QL_DEFAULT_IDS';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { rowKey } from './localCatalogue';
import { mayGo } from './mayGo';
import type { Row } from './planPull';
import { CATALOG_ENTITIES, CATALOG_TYPES, type CatalogEntity } from './REALM_EXPORT_KEYS';
import { removeCatalogRow } from './removeCatalogRow';

/** What belongs to another row goes before it; who prepares a category's dishes, and their VAT, go after it. */
const CHILDREN_FIRST = [
  ...(['plan_element', 'salle', 'bouton_ecran', 'article', 'groupe_options', 'ecran'] as const),
  ...(['utilisateur', 'groupe_utilisateur', 'mode_paiement', 'remise', 'devise', 'famille'] as const),
  ...(['centre_production', 'imprimante', 'profil_taxe', 'profil_taxe_regle', 'taxe', 'tva'] as const),
] satisfies readonly CatalogEntity[];

const SEEDS: readonly string[] = Object.values(QL_DEFAULT_IDS);

// What changes something runs inside the caller's write transaction.

/** Removes what the back office doesn't have any more. Gives the keys of the rows that are still needed here. */
export function removeRows(realm: ObjectStore, rows: readonly Row[]): ReadonlySet<string> {
  const staying = new Set<string>();
  for (const entity of CHILDREN_FIRST)
    for (const row of rows) {
      if (row.entity !== entity) continue;
      if (mayGo(realm, row, staying)) removeCatalogRow(realm, entity, row.id);
      else staying.add(rowKey(entity, row.id));
    }
  return staying;
}

export function pruneElementsOrphelins(realm: ObjectStore): void {
  const rooms = new Set(Array.from(realm.all('Salle'), ({ id }) => id));
  realm.delete(
    realm
      .all('ElementPlan')
      .toArray()
      .filter(({ salleId }) => !rooms.has(salleId)),
  );
}

/** All that the register shares with the back office. */
export const rowsHere = (realm: ObjectStore): Row[] =>
  CATALOG_ENTITIES.flatMap((entity) =>
    Array.from(realm.all(CATALOG_TYPES[entity]), ({ id }) => ({
      entity,
      id: String(id),
      key: rowKey(entity, id),
    })),
  );

/**
 * Merges this register's own doubles of the first taxes and tax profiles into those that the back office has. What the
 * back office has twice is its own business: deleted here, it would go there, too, and articles would lose their VAT.
 */
export function mergeDoubleSeeds(realm: ObjectStore, isThere: (key: string) => boolean): void {
  for (const id of SEEDS.filter((seed) => seed.startsWith('taxe-'))) {
    const taxe = isThere(rowKey('taxe', id)) && realm.find('Taxe', id);
    if (!taxe) continue;
    for (const double of realm.all('Taxe').where({ code: taxe.code }).toArray()) {
      if (double.id === id || isThere(rowKey('taxe', double.id))) continue;
      for (const regle of realm.all('ProfilTaxeRegle').where({ taxeId: double.id }).toArray())
        regle.taxeId = id;
      realm.delete(double);
    }
  }
  for (const id of SEEDS.filter((seed) => seed.startsWith('profil-'))) {
    const profil = isThere(rowKey('profil_taxe', id)) && realm.find('ProfilTaxe', id);
    if (!profil) continue;
    for (const double of realm.all('ProfilTaxe').where({ nom: profil.nom }).toArray()) {
      if (double.id === id || isThere(rowKey('profil_taxe', double.id))) continue;
      for (const famille of realm
        .all('Famille')
        .where({ profilTaxe: { id: double.id } })
        .toArray())
        famille.profilTaxe = profil;
      for (const lien of realm.all('FamilleProfilTaxe').where({ profilTaxeId: double.id }).toArray())
        lien.profilTaxeId = id;
      const regles = realm.all('ProfilTaxeRegle').where({ profilId: double.id }).toArray();
      realm.delete(regles.filter((regle) => !isThere(rowKey('profil_taxe_regle', regle.id))));
      realm.delete(double);
    }
  }
}
