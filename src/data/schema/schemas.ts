import { catalogueTypes } from './catalogueTypes';
import { everyOf } from './everyOf';
import type { Property } from './properties';
import { registerTypes } from './registerTypes';
import { saleTypes } from './saleTypes';

export const types = { ...catalogueTypes, ...saleTypes, ...registerTypes } as const;

export type Types = typeof types;
export type TypeName = keyof Types;

/** A stored type as other code reads it at run time: its properties stand in their fixed order. */
export type Schema = {
  readonly name: TypeName;
  readonly primaryKey: 'id';
  readonly properties: Readonly<Record<string, Property>>;
};

const ORDER = everyOf<TypeName>()([
  'TVA',
  'Famille',
  'SousFamille',
  'Article',
  'GroupeOptions',
  'ModePaiement',
  'Ticket',
  'LigneTicket',
  'PaiementTicket',
  'InfosLigne',
  'SousArticle',
  'Utilisateur',
  'GroupeUtilisateur',
  'Permission',
  'Configuration',
  'Devise',
  'Taxe',
  'ProfilTaxe',
  'ProfilTaxeRegle',
  'FamilleProfilTaxe',
  'Ecran',
  'BoutonEcran',
  'TypeBouton',
  'Imprimante',
  'CentreProduction',
  'AfficheurClient',
  'Remise',
  'RecuCB',
  'ClotureTpe',
  'TpeLog',
  'SessionCaisse',
  'FondDevise',
  'MouvementCaisse',
  'Salle',
  'ElementPlan',
  'SuiviTicket',
  'BonProduction',
  'PassageEspeces',
]);

/** Every stored type, in the order in which the database declares them. */
export const schemas: readonly Schema[] = ORDER.map((name) => ({
  name,
  primaryKey: 'id',
  properties: types[name],
}));
