import type { GroupeUtilisateur } from '../data/records';
import type { ObjectStore } from '../data/store/ObjectStore';
import { normalizeGroupId } from './normalizeGroupId';
import { refillSystemGroup } from './refillSystemGroup';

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
