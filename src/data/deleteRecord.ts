import { RealmService } from './RealmService';
import type { TypeName } from './schema/schemas';
import type { IdOf } from './store/Stored';

/** Deletes one record in a transaction of its own. False when there is none with this id. */
export function deleteRecord<N extends TypeName>(type: N, id: IdOf<N>): boolean {
  const realm = RealmService.getRealm();
  const record = realm.find(type, id);
  if (!record) return false;
  realm.write(() => realm.delete(record));
  return true;
}
