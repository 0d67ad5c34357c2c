import type { GroupeUtilisateur } from '../data/records';
import type { ObjectStore } from '../data/store/ObjectStore';
import { defaultAccess } from './defaultAccess';
import { normalizeGroupId } from './normalizeGroupId';
import { SYSTEM_GROUPS } from './SYSTEM_GROUPS';

/** A system group that may do nothing at all gets its first rights back; every other group stays as it is. */
export function refillSystemGroup(realm: ObjectStore, groupe: GroupeUtilisateur): void {
  const system = SYSTEM_GROUPS.find(({ id }) => id === normalizeGroupId(groupe.id));
  // Rights are also asked for while something is being written, and a transaction can't be opened inside another.
  if (!system || groupe.permissions.length > 0 || realm.isWriting || realm.isClosed) return;
  realm.write(() => {
    if (!realm.all('Permission').exists()) defaultAccess.writePermissions(realm);
    groupe.permissions = realm.all('Permission').toArray().filter(system.holds);
  });
}
