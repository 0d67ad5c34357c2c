import { readdirSync, readFileSync } from 'node:fs';

/** What the system says of its devices in small files; empty where it says nothing. */
export function readSystemFile(path: string): string {
  try {
    return readFileSync(path, 'utf8').replaceAll('\0', '').trim();
  } catch {
    return '';
  }
}

export function listSystemFolder(path: string): string[] {
  try {
    return readdirSync(path).sort();
  } catch {
    return [];
  }
}
