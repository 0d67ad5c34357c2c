import { mkdirSync, readdirSync } from 'node:fs';
import { readFile, rm } from 'node:fs/promises';
import { join } from 'node:path';
import type { KeyValueStore } from '../src/platform/KeyValueStore';
import { writeFileWhole } from './files/writeFileWhole';

/** Keys such as "@outbox_item_17": the members of a queue that may grow long. */
const isItem = (key: string) => /_item_\d+$/.test(key);

/**
 * Adds to a store a folder in which each item of a queue has a file of its own: a sale that joins a thousand waiting ones
 * must not write them all again.
 */
export function withItemFolder<S extends KeyValueStore & { close(): Promise<void> }>(
  rest: S,
  folder: string,
): S {
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  const items = new Set(readdirSync(folder).map(decodeURIComponent).filter(isItem));
  const pathOf = (key: string) => join(folder, encodeURIComponent(key));

  async function read(key: string): Promise<string | null> {
    return items.has(key) ? readFile(pathOf(key), 'utf8').catch(() => null) : rest.get(key);
  }

  const writing = new Set<Promise<void>>();

  async function write(key: string, value: string): Promise<void> {
    const file = writeFileWhole(pathOf(key), value);
    writing.add(file);
    try {
      await file;
    } finally {
      writing.delete(file);
    }
    items.add(key);
  }

  return {
    ...rest,
    get: read,
    async getMany(keys) {
      const others = await rest.getMany(keys.filter((key) => !items.has(key)));
      const own = keys.filter((key) => items.has(key)).map(async (key) => [key, await read(key)] as const);
      return { ...others, ...Object.fromEntries(await Promise.all(own)) };
    },
    set: (key, value) => (isItem(key) ? write(key, value) : rest.set(key, value)),
    async setMany(values) {
      const entries = Object.entries(values);
      const others = entries.filter(([key]) => !isItem(key));
      await Promise.all([
        ...entries.filter(([key]) => isItem(key)).map(([key, value]) => write(key, value)),
        ...(others.length > 0 ? [rest.setMany(Object.fromEntries(others))] : []),
      ]);
    },
    async remove(...keys) {
      const own = keys.filter((key) => items.delete(key));
      await Promise.all([...own.map((key) => rm(pathOf(key), { force: true })), rest.remove(...keys)]);
    },
    async close() {
      await Promise.allSettled([...writing, rest.close()]);
    },
    keys: async (prefix = '') => [
      ...(await rest.keys(prefix)),
      ...[...items].filter((key) => key.startsWith(prefix)),
    ],
  };
}
