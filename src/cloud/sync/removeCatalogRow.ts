import { supprimerOuDesactiverArticle } from '../../catalogue/SuppressionArticle';
import { ARTICLE_INCONNU } from '../../data/ARTICLE_INCONNU';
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

/**
 * Removes a row that the back office has deleted, inside the caller's write transaction. An article that a ticket
 * holds is only switched off, and nobody hears of it any more.
 */
export function removeCatalogRow(realm: ObjectStore, entity: CatalogEntity, id: string): void {
  const type = CATALOG_TYPES[entity];
  const row = realm.find(type, id);
  if (!row) return;
  dependents[type]?.(realm, id);
  const article = type === 'Article' && realm.find('Article', id);
  if (!article) realm.delete(row);
  else if (supprimerOuDesactiverArticle(realm, article) === 'deactivated')
    article.typeArticle = ARTICLE_INCONNU;
}
