import type { ObjectStore } from '../data/store/ObjectStore';

/** The id of a new record: the current millisecond, or the next one that no record has. */
export function nextFreeId(realm: ObjectStore, type: 'Utilisateur' | 'GroupeUtilisateur'): string {
  let id = Date.now();
  while (realm.find(type, String(id))) id++;
  return String(id);
}
