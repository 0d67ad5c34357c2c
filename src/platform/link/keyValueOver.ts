import type { KeyValueStore } from '../KeyValueStore';

/** `async` also where nothing is awaited: a call over the link is only finished once its answer was asked for. */
export function keyValueOver(store: () => KeyValueStore): KeyValueStore {
  return {
    get: async (key) => store().get(key),
    getMany: async (keys) => store().getMany(keys),
    set: async (key, value) => store().set(key, value),
    setMany: async (values) => store().setMany(values),
    remove: async (...keys) => store().remove(...keys),
    keys: async (prefix) => store().keys(prefix),
  };
}
