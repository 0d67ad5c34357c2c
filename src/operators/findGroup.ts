import type { GroupeUtilisateur } from '../data/records';
import type { ObjectStore } from '../data/store/ObjectStore';
import { defaultAccess } from './defaultAccess';
import { normalizeGroupId } from './normalizeGroupId';
import { SYSTEM_GROUPS } from './SYSTEM_GROUPS';

const sameText = (one: string, other: string) => one.toLowerCase() === other.toLowerCase();

/** The group that is meant by an id, an older name of a system group, or the name of a group. */
export function findGroup(realm: ObjectStore, value: unknown): GroupeUtilisateur | null {
  const id = normalizeGroupId(value);
  if (!id) return null;

  const withId = (wanted: string) =>
    realm.find('GroupeUtilisateur', wanted) ?? groupes.find((groupe) => sameText(groupe.id, wanted));
  const groupes = realm.all('GroupeUtilisateur').toArray();
  const groupe = withId(id);
  if (groupe) {
    refillSystemGroup(realm, groupe);
    return groupe;
  }
  const written = String(value).trim();
  return withId(written) ?? groupes.find(({ nom }) => sameText(nom, written)) ?? null;
}

/** A system group that may do nothing at all gets its first rights back; every other group stays as it is. */
function refillSystemGroup(realm: ObjectStore, groupe: GroupeUtilisateur): void {
  const system = SYSTEM_GROUPS.find(({ id }) => id === normalizeGroupId(groupe.id));
  // Rights are also asked for while something is being written, and a transaction can't be opened inside another.
  if (!system || groupe.permissions.length > 0 || realm.isWriting || realm.isClosed) return;
  realm.write(() => {
    if (!realm.all('Permission').exists()) defaultAccess.writePermissions(realm);
    groupe.permissions = realm.all('Permission').toArray().filter(system.holds);
  });
}
