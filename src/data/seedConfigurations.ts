import { DEFAULT_CONFIGURATIONS } from './DEFAULT_CONFIGURATIONS';
import { RealmService } from './RealmService';
import type { ObjectStore } from './store/ObjectStore';

/** Adds the default settings that are missing. Runs inside the caller's write transaction. */
export function seedConfigurations(realm: ObjectStore): void {
  const present = new Set(
    realm
      .all('Configuration')
      .toArray()
      .map((row) => row.cle),
  );
  const dateCreation = new Date();
  for (const row of DEFAULT_CONFIGURATIONS) {
    if (present.has(row.cle)) continue;
    realm.create('Configuration', {
      id: RealmService.generateUUID(),
      ...row,
      obligatoire: false,
      dateCreation,
    });
  }
}
