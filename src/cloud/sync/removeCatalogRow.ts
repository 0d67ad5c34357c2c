import { supprimerOuDesactiverArticle } from '../../catalogue/SuppressionArticle';
import { isSystemMode } from '../../data/payment_modes/MODE_TYPES';
import type { TypeName } from '../../data/schema/schemas';
import { STAND_IN } from '../../data/standIns';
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
    if (supprimerOuDesactiverArticle(realm, article) === 'deactivated')
      Object.assign(article, STAND_IN.Article);
  },
  /** Also without payments: those of another register may still come. Without modes for tips these are booked nowhere. */
  ModePaiement(realm, id) {
    const mode = realm.find('ModePaiement', id)!;
    if (!isSystemMode(mode.type)) Object.assign(mode, { actif: false, ...STAND_IN.ModePaiement });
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
