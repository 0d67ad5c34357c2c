import { saleTypes } from '../../data/schema/saleTypes';
import type { TypeName } from '../../data/schema/schemas';
import type { ObjectStore } from '../../data/store/ObjectStore';

/** The options of sold lines go with the catalogue. */
const SALES_SCHEMAS = (Object.keys(saleTypes) as (keyof typeof saleTypes)[]).filter(
  (type) => type !== 'SousArticle',
);

const PROGRAMMATION_SCHEMAS: readonly TypeName[] = [
  'BoutonEcran',
  'Ecran',
  'SousArticle',
  'Article',
  'SousFamille',
  'Famille',
  'GroupeOptions',
  'ElementPlan',
  'Salle',
];

const TICKET_SEQUENCE_PREFIX = 'ticket_sequence_caisse_';

/** Erases all sales and their numbers, and what is sold too if asked to, inside the caller's write transaction. */
export function purgeRealm(realm: ObjectStore, { programmation = false } = {}): void {
  realm.deleteAll(...SALES_SCHEMAS, ...(programmation ? PROGRAMMATION_SCHEMAS : []));
  const settings = realm.all('Configuration').toArray();
  realm.delete(settings.filter(({ cle }) => cle.startsWith(TICKET_SEQUENCE_PREFIX)));
}
