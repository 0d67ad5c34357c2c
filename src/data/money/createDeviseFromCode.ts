import { generateUUID } from '../generateUUID';
import type { Devise } from '../records';
import type { ObjectStore } from '../store/ObjectStore';
import { nomDevise } from './nomDevise';

/** Adds an active currency of which only the code is known. Runs inside the caller's write transaction. */
export function createDeviseFromCode(
  realm: ObjectStore,
  code: string,
  tauxChange: number,
  ordre: number,
): Devise {
  const now = new Date();
  return realm.create('Devise', {
    id: generateUUID(),
    code,
    ...nomDevise(code),
    tauxChange,
    actif: true,
    ordre,
    dateCreation: now,
    dateModification: now,
  });
}
