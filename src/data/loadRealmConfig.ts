import { RealmService } from './RealmService';

/** The setting's text, null without one. Throws while the database is closed. */
export function loadRealmConfig(cle: string): string | null {
  return RealmService.getRealm().all('Configuration').where({ cle }).first()?.valeur ?? null;
}
