import { mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Announcement, Discovery, FoundService } from '../src/platform/Discovery';

const LOOK_MS = 100;

function readEntry(path: string): string | null {
  try {
    return readFileSync(path, 'utf8');
  } catch {
    // It has left meanwhile.
    return null;
  }
}

/**
 * Stands in for the discovery of a network, where a test has none of its own: registers that know the same folder find
 * each other in it. As on a network, one that is killed stays listed.
 */
export function playDiscovery(folder: string, address: string): Discovery {
  mkdirSync(folder, { recursive: true });
  return {
    search(type, { found, gone }) {
      const known = new Map<string, string>();
      function look(): void {
        const here = new Set(readdirSync(folder));
        for (const file of here) {
          const text = readEntry(join(folder, file));
          if (!text || known.get(file) === text) continue;
          known.set(file, text);
          const entry = JSON.parse(text) as Announcement & FoundService;
          if (entry.type === type) found(entry);
        }
        for (const file of known.keys()) {
          if (here.has(file)) continue;
          known.delete(file);
          gone?.(decodeURIComponent(file));
        }
      }
      const timer = setInterval(look, LOOK_MS);
      return () => clearInterval(timer);
    },
    async announce(announcement) {
      const path = join(folder, encodeURIComponent(announcement.name));
      writeFileSync(path, JSON.stringify({ ...announcement, host: address, addresses: [address] }));
      return async () => rmSync(path, { force: true });
    },
  };
}
