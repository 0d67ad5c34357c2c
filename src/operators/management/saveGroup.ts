/*
 * Writes a group and its rights in a single write, run through keepManager.
 */
import { RealmService } from '../../data/RealmService';
import { keepManager } from '../keepManager';
import { nextFreeId } from '../nextFreeId';
import { UserService } from '../UserService';
import type { GroupForm } from './groupForm';

/** Creates the group, or changes it when it has an id. */
export function saveGroup({ id, nom, description, couleur, permissionIds }: GroupForm): void {
  const realm = RealmService.getRealm();
  const now = new Date();
  const save = () => {
    // Only a new group is given an id, actif and dateCreation; a change leaves these out of what
    // it writes.
    const groupe = realm.createOrUpdate('GroupeUtilisateur', {
      ...(id ? { id } : { id: nextFreeId(realm, 'GroupeUtilisateur'), actif: true, dateCreation: now }),
      nom,
      description,
      couleur,
      dateModification: now,
    });
    // Replaces the rights as a whole: one that is missing from permissionIds is taken away.
    groupe.permissions = UserService.getAllPermissions().filter((permission) =>
      permissionIds.includes(permission.id),
    );
  };
  realm.write(() => keepManager(realm, save));
}
