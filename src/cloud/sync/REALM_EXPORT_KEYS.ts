import type { TypeName } from '../../data/schema/schemas';

/** The types that the register and the back office share, by their names there, in the order of every exchange. */
export const CATALOG_TYPES = {
  tva: 'TVA',
  taxe: 'Taxe',
  profil_taxe: 'ProfilTaxe',
  profil_taxe_regle: 'ProfilTaxeRegle',
  remise: 'Remise',
  devise: 'Devise',
  mode_paiement: 'ModePaiement',
  imprimante: 'Imprimante',
  centre_production: 'CentreProduction',
  famille: 'Famille',
  groupe_options: 'GroupeOptions',
  article: 'Article',
  ecran: 'Ecran',
  bouton_ecran: 'BoutonEcran',
  groupe_utilisateur: 'GroupeUtilisateur',
  utilisateur: 'Utilisateur',
  salle: 'Salle',
  plan_element: 'ElementPlan',
} as const satisfies Readonly<Record<string, TypeName>>;

export type CatalogEntity = keyof typeof CATALOG_TYPES;

export const CATALOG_ENTITIES = Object.keys(CATALOG_TYPES) as CatalogEntity[];

export const isCatalogEntity = (type: unknown): type is CatalogEntity =>
  typeof type === 'string' && Object.hasOwn(CATALOG_TYPES, type);

/** Under which key a document holds the records of each. */
export const REALM_EXPORT_KEYS = Object.fromEntries(
  CATALOG_ENTITIES.map((entity) => [entity, CATALOG_TYPES[entity].toLowerCase()]),
) as Readonly<Record<CatalogEntity, string>>;
