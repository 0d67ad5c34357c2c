import { existsSync, readFileSync } from 'node:fs';
import type { KeyValueStore } from '../src/platform/KeyValueStore';
import { writeFileWhole } from './files/writeFileWhole';

/** New values by key; null removes one. */
type Changes = Map<string, string | null>;

/**
 * A key-value store in one file; a change has reached the disk when its promise resolves, and is undone when the
 * promise fails.
 */
export function openKeyValueFile(path: string): KeyValueStore & { close(): Promise<void> } {
  let stored = load(path);
  /** What is being written, and what waits for the write after that one. */
  let writing: Changes = new Map();
  let waiting: Changes = new Map();
  let running: Promise<void> = Promise.resolve();
  let next: Promise<void> | undefined;

  async function write(): Promise<void> {
    next = undefined;
    writing = waiting;
    waiting = new Map();
    const values = new Map(stored);
    for (const [key, value] of writing) {
      if (value === null) values.delete(key);
      else values.set(key, value);
    }
    try {
      await writeFileWhole(path, JSON.stringify(Object.fromEntries(values)));
      stored = values;
    } finally {
      writing = new Map();
    }
  }

  /** Changes that arrive while the file is being written share the write that follows. */
  function change(changes: Iterable<readonly [string, string | null]>): Promise<void> {
    for (const [key, value] of changes) waiting.set(key, value);
    next ??= running
      .catch(() => {})
      .then(() => {
        running = write();
        return running;
      });
    return next;
  }

  function read(key: string): string | null {
    const holder = [waiting, writing, stored].find((values) => values.has(key));
    return holder?.get(key) ?? null;
  }

  return {
    get: async (key) => read(key),
    getMany: async (keys) => Object.fromEntries(keys.map((key) => [key, read(key)])),
    set: (key, value) => change([[key, value]]),
    setMany: (given) => change(Object.entries(given)),
    async remove(...keys) {
      const found = keys.filter((key) => read(key) !== null);
      if (found.length > 0) await change(found.map((key) => [key, null]));
    },
    async keys(prefix = '') {
      const known = new Set([...stored.keys(), ...writing.keys(), ...waiting.keys()]);
      return [...known].filter((key) => key.startsWith(prefix) && read(key) !== null);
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
