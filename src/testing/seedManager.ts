import type { Utilisateur } from '../data/records';
import type { ObjectStore } from '../data/store/ObjectStore';
import { defaultAccess } from '../operators/defaultAccess';

/** The usual rights and somebody who has them all, inside the caller's write transaction. */
export function seedManager(realm: ObjectStore, values: Partial<Utilisateur> = {}): void {
  defaultAccess.seed(realm);
  realm.createOrUpdate('Utilisateur', {
    id: 'chef',
    nom: 'Rochat',
    prenom: 'Claire',
    actif: true,
    groupeId: 'manager',
    dateCreation: new Date(0),
    dateModification: new Date(0),
    ...values,
  });
}
