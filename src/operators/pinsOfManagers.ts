import { RealmService } from '../data/RealmService';
import type { Utilisateur } from '../data/records';
import { mayManageOperators } from './mayManageOperators';

const pinsOf = (utilisateurs: readonly Utilisateur[]) => utilisateurs.flatMap(({ pin }) => pin || []);

/**
 * One of these must be typed before a step that takes the register from its operators; none when anybody could log
 * in as manager anyway. Where no active manager is left a former one answers for the register, and in the last
 * resort whoever has a PIN.
 */
export function pinsOfManagers(): readonly string[] {
  const realm = RealmService.getReadable();
  const utilisateurs = realm.all('Utilisateur').toArray();
  const managers = utilisateurs.filter((utilisateur) => mayManageOperators(realm, utilisateur));
  const active = managers.filter(({ actif }) => actif);
  if (active.some(({ pin }) => !pin)) return [];
  return [active, managers, utilisateurs].map(pinsOf).find((pins) => pins.length > 0) ?? [];
}
