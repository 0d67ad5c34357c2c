import { supprimerOuDesactiverArticle } from '../../catalogue/SuppressionArticle';
import { ARTICLE_INCONNU } from '../../data/ARTICLE_INCONNU';
import { SUPPRIME } from '../../data/payment_modes/estSupprime';
import { isSystemMode } from '../../data/payment_modes/MODE_TYPES';
import type { TypeName } from '../../data/schema/schemas';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { CATALOG_TYPES, type CatalogEntity } from './REALM_EXPORT_KEYS';

/** What makes no sense without the row: those that name it by its id don't go by themselves. */
const dependents: { readonly [N in TypeName]?: (realm: ObjectStore, id: string) => void } = {
  ProfilTaxe(realm, id) {
    realm.delete(realm.all('FamilleProfilTaxe').where({ profilTaxeId: id }).toArray());
    realm.delete(realm.all('ProfilTaxeRegle').where({ profilId: id }).toArray());
  },
  Taxe: (realm, id) => realm.delete(realm.all('ProfilTaxeRegle').where({ taxeId: id }).toArray()),
  Famille: (realm, id) => realm.delete(realm.all('SousFamille').where({ famille: { id } }).toArray()),
  Ecran: (realm, id) => realm.delete(realm.all('BoutonEcran').where({ idEcranMenuKiosk: id }).toArray()),
};

/** What a sale needs the name of is only switched off, and nobody hears of it any more. */
const named: { readonly [N in TypeName]?: (realm: ObjectStore, id: string) => void } = {
  Article(realm, id) {
    const article = realm.find('Article', id)!;
    if (supprimerOuDesactiverArticle(realm, article) === 'deactivated') article.typeArticle = ARTICLE_INCONNU;
  },
  /** Also without payments: those of another register may still come. Without modes for tips these are booked nowhere. */
  ModePaiement(realm, id) {
    const mode = realm.find('ModePaiement', id)!;
    if (!isSystemMode(mode.type)) Object.assign(mode, { actif: false, configuration: SUPPRIME });
  },
};

/** Removes a row that the back office has deleted, inside the caller's write transaction. */
export function removeCatalogRow(realm: ObjectStore, entity: CatalogEntity, id: string): void {
  const type = CATALOG_TYPES[entity];
  const row = realm.find(type, id);
  if (!row) return;
  dependents[type]?.(realm, id);
  const remove = named[type];
  if (remove) remove(realm, id);
  else realm.delete(row);
}
