import type { ObjectStore } from '../data/store/ObjectStore';
import { PERMISSIONS } from './PERMISSIONS';
import { SYSTEM_GROUPS } from './SYSTEM_GROUPS';

/** The groups and rights that a register starts with. All of it runs inside the caller's write transaction. */
export const defaultAccess = {
  /** Does nothing on a register that has a group or a permission already. */
  seed(realm: ObjectStore): void {
    if (!realm.all('GroupeUtilisateur').exists() && !realm.all('Permission').exists()) {
      defaultAccess.write(realm);
    }
  },

  write(realm: ObjectStore): void {
    defaultAccess.writeGroups(realm);
    defaultAccess.writePermissions(realm);
    defaultAccess.assign(realm);
  },

  /** An existing group keeps its rights. */
  writeGroups(realm: ObjectStore): void {
    for (const { id, nom, description, couleur } of SYSTEM_GROUPS) {
      const dateCreation = new Date();
      realm.createOrUpdate('GroupeUtilisateur', { id, nom, description, couleur, actif: true, dateCreation });
    }
  },

  writePermissions(realm: ObjectStore): void {
    for (const [id, permission] of Object.entries(PERMISSIONS)) {
      realm.createOrUpdate('Permission', { id, ...permission, actif: true, dateCreation: new Date() });
    }
  },

  assign(realm: ObjectStore): void {
    const permissions = realm.all('Permission').toArray();
    for (const { id, holds } of SYSTEM_GROUPS) {
      const groupe = realm.find('GroupeUtilisateur', id);
      if (groupe) groupe.permissions = permissions.filter(holds);
    }
  },
};
