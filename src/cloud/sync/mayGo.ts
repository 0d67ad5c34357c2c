import { CalculTvaService } from '../../cart/vat/CalculTvaService';
import { estDemande } from '../../catalogue/SuppressionArticle';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { rowKey } from './localCatalogue';
import type { PulledRow } from './pullData';
import type { CatalogEntity } from './REALM_EXPORT_KEYS';

/**
 * Whether a row may go that the back office doesn't have any more. A category goes with its last dish that is sold, on an
 * order or in the cart, and with it who prepares them and their VAT: nobody would make the dish, and it would carry none.
 * `staying` are the rows that had to stay.
 */
export function mayGo(
  realm: ObjectStore,
  { entity, id }: Pick<PulledRow, 'entity' | 'id'>,
  staying: ReadonlySet<string>,
): boolean {
  const stays = (type: CatalogEntity) => (row: { readonly id: string }) => staying.has(rowKey(type, row.id));
  if (entity === 'famille')
    return !realm
      .all('Article')
      .where({ famille: { id } })
      .toArray()
      .some((article) => estDemande(realm, article));
  const familles = () => Array.from(realm.all('Famille')).filter(stays('famille'));
  if (entity === 'centre_production')
    return !familles().some(({ centresProduction }) => centresProduction.includes(id));
  if (entity === 'imprimante')
    return !realm
      .all('CentreProduction')
      .where({ imprimanteId: id })
      .toArray()
      .some(stays('centre_production'));
  if (entity === 'profil_taxe')
    return !familles().some((famille) => CalculTvaService.getProfilByFamille(famille.id)?.id === id);
  if (entity === 'profil_taxe_regle')
    return !staying.has(rowKey('profil_taxe', realm.find('ProfilTaxeRegle', id)?.profilId ?? ''));
  if (entity === 'taxe')
    return !realm.all('ProfilTaxeRegle').where({ taxeId: id }).toArray().some(stays('profil_taxe_regle'));
  return true;
}
