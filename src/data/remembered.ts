import { RealmService } from './RealmService';
import type { TypeName } from './schema/schemas';
import type { ObjectStore } from './store/ObjectStore';

type Remembered<V> = { (): V; forget(): void };

/**
 * Remembers what was read from the database until a record of these types changes: for what screens ask over
 * and over while they are drawn.
 */
export function remembered<V>(types: readonly TypeName[], read: (realm: ObjectStore) => V): Remembered<V> {
  let watched: ObjectStore | null = null;
  let memory: { value: V } | null = null;
  const forget = () => {
    memory = null;
  };
  const ask = () => {
    const realm = RealmService.getRealm();
    if (realm.isWriting) return read(realm);
    if (watched !== realm) {
      for (const type of types) realm.all(type).listen(forget);
      watched = realm;
      forget();
    }
    memory ??= { value: read(realm) };
    return memory.value;
  };
  return Object.assign(ask, { forget });
}
