import { existsSync, readFileSync } from 'node:fs';
import type { KeyValueStore } from '../src/platform/KeyValueStore';
import { writeFileWhole } from './writeFileWhole';

/** A key-value store in one file; a change has reached the disk when its promise resolves. */
export function openKeyValueFile(path: string): KeyValueStore & { close(): Promise<void> } {
  const values = load(path);
  let running: Promise<void> = Promise.resolve();
  let next: Promise<void> | undefined;

  /** Changes that arrive while the file is being written share the write that follows. */
  function save(): Promise<void> {
    next ??= running
      .catch(() => {})
      .then(() => {
        next = undefined;
        running = writeFileWhole(path, JSON.stringify(Object.fromEntries(values)));
        return running;
      });
    return next;
  }

  return {
    async get(key) {
      return values.get(key) ?? null;
    },
    async getMany(keys) {
      return Object.fromEntries(keys.map((key) => [key, values.get(key) ?? null]));
    },
    set(key, value) {
      values.set(key, value);
      return save();
    },
    setMany(given) {
      for (const [key, value] of Object.entries(given)) values.set(key, value);
      return save();
    },
    async remove(...keys) {
      const found = keys.filter((key) => values.delete(key));
      if (found.length > 0) await save();
    },
    async keys(prefix = '') {
      return [...values.keys()].filter((key) => key.startsWith(prefix));
    },
    async close() {
      await (next ?? running).catch(() => {});
    },
  };
}

function load(path: string): Map<string, string> {
  if (!existsSync(path)) return new Map();
  const content = readFileSync(path, 'utf8');
  try {
    return new Map(Object.entries(JSON.parse(content) as Record<string, string>));
  } catch {
    // The parser's own message quotes the file, which may hold secrets.
    throw new Error(`${path} is damaged`);
  }
}
