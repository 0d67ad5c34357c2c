/*
 * Fixes the order in which the tables of an export are imported, and finds the stored type behind
 * an export's key. Both rest on the same list, so a type added there is also recognised as a key.
 */
import { everyOf } from '../data/schema/everyOf';
import type { TypeName } from '../data/schema/schemas';
import type { EXPORT_TABLES } from './EXPORT_TABLES';

/** What an export holds, referenced types first. */
export const IMPORT_ORDER = everyOf<(typeof EXPORT_TABLES)[number]>()([
  'TVA',
  'Taxe',
  'ProfilTaxe',
  'ProfilTaxeRegle',
  'FamilleProfilTaxe',
  'Famille',
  'SousFamille',
  'Remise',
  'Devise',
  'ModePaiement',
  'GroupeUtilisateur',
  'Utilisateur',
  'Permission',
  'Configuration',
  'GroupeOptions',
  'Article',
  'SousArticle',
  'InfosLigne',
  'Ecran',
  'BoutonEcran',
  'Salle',
  'ElementPlan',
  'TypeBouton',
  'Imprimante',
  'CentreProduction',
  'AfficheurClient',
  'Ticket',
  'LigneTicket',
  'PaiementTicket',
  'RecuCB',
  'ClotureTpe',
  'FondDevise',
  'MouvementCaisse',
  'SessionCaisse',
  'SuiviTicket',
  'PassageEspeces',
]);

const names: ReadonlyMap<string, TypeName> = new Map(IMPORT_ORDER.map((name) => [name.toLowerCase(), name]));

/** The stored type that a key of an export means, in whatever letter case. */
export function getTableNameFromKey(key: string): string {
  // "ligneticket" gives "LigneTicket" from the map. An unknown "fooBar" becomes "FooBar", so the
  // answer needn't be a stored type.
  return names.get(key.toLowerCase()) ?? key.charAt(0).toUpperCase() + key.slice(1);
}
