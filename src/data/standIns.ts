import type { TypeName } from './schema/schemas';
import type { ObjectStore } from './store/ObjectStore';

/**
 * Of some rows only sales are known: the house doesn't have them any more, or this register hasn't fetched them yet. They
 * give those sales their names, are switched off, and are neither listed nor sent to the back office. This is what marks
 * them.
 */
export const STAND_IN = {
  Article: { typeArticle: 'inconnu' },
  Utilisateur: { groupeId: 'inconnu' },
  ModePaiement: { configuration: 'supprimé' },
} as const;

/** What stands there until the real row says more. */
const REAL: { readonly [N in keyof typeof STAND_IN]: object } = {
  Article: { typeArticle: 'normal' },
  Utilisateur: { groupeId: null },
  ModePaiement: { configuration: null },
};

const canBe = (type: string): type is keyof typeof STAND_IN => Object.hasOwn(STAND_IN, type);

/** Whether a record, or an exported row, of this type is one. */
export const isStandIn = (type: string, row: object): boolean =>
  canBe(type) &&
  Object.entries(STAND_IN[type]).every(([name, mark]) => (row as Record<string, unknown>)[name] === mark);

/** The real row takes its place, inside the caller's write transaction. False when there was none. */
export function endStandIn(realm: ObjectStore, type: TypeName, id: string): boolean {
  const row = canBe(type) && realm.find(type, id);
  if (!row || !isStandIn(type, row)) return false;
  Object.assign(row, REAL[type as keyof typeof REAL]);
  return true;
}
