import { followTypes } from './followTypes';
import { RealmService } from './RealmService';
import type { TypeName } from './schema/schemas';
import type { ObjectStore } from './store/ObjectStore';

export type Remembered<V> = {
  (): V;
  forget(): void;
  /** Tells of every commit that may change the answer; returns the function that ends it. */
  subscribe(listener: () => void): () => void;
};

/**
 * Remembers what was read from the database as long as no record of these types changes: for what screens ask
 * over and over while they are drawn. Screens follow it with `useRemembered`.
 */
export function remembered<V>(types: readonly TypeName[], read: (realm: ObjectStore) => V): Remembered<V> {
  let memory: { realm: ObjectStore; revisions: number; value: V } | null = null;
  const ask = () => {
    const realm = RealmService.getReadable();
    let revisions = 0;
    for (const type of types) revisions += realm.revision(type);
    if (memory?.realm !== realm || memory.revisions !== revisions) {
      memory = { realm, revisions, value: read(realm) };
    }
    return memory.value;
  };
  const forget = () => {
    memory = null;
  };
  return Object.assign(ask, { forget, subscribe: followTypes(...types) });
}
