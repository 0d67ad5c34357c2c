/*
 * Compares the rows with the profile's lists and writes only those whose flag differs, in one
 * transaction. A list that is null or unreadable switches off its whole type; a missing one leaves
 * it alone.
 */
import { RealmService } from '../../data/RealmService';
import { ACTIVATION_SUBSETS, parseIdList } from './ActivationSubsets';
import type { ProfileValues } from './ProfileValues';
import { PROFILE_FLAGS, type Switched, switchByProfile } from './profileFlags';

/** Switches on what the profile lists, and off what it leaves out. Answers which lists it has. */
export function applySubsets(values: ProfileValues): string[] {
  const present = Object.keys(ACTIVATION_SUBSETS).filter((key) => Object.hasOwn(values, key));
  const realm = RealmService.getRealm();
  const wanted = present.flatMap((key): Switched[] => {
    const type = ACTIVATION_SUBSETS[key]!;
    const ids = new Set(parseIdList(values[key]));
    const rows = realm.all(type).toArray() as unknown as ({ readonly id: string } & Record<
      string,
      unknown
    >)[];
    // With ['r1'], r1 off and r2 on give two switches; a second run gives none.
    return rows
      .filter((row) => row[PROFILE_FLAGS[type]] !== ids.has(row.id))
      .map(({ id }) => ({ type, id, flag: ids.has(id) }));
  });
  if (wanted.length > 0) realm.write(() => switchByProfile(realm, wanted));
  return present;
}
