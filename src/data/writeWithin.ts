import { RealmService } from './RealmService';
import type { ObjectStore } from './store/ObjectStore';

/** Works in the transaction that the caller has open, or else in one of its own. */
export function writeWithin<R>(work: (realm: ObjectStore) => R): R {
  const realm = RealmService.getRealm();
  return realm.isWriting ? work(realm) : realm.write(() => work(realm));
}
