import { closeSync, constants, fstatSync, openSync } from 'node:fs';

/** A stick may hold anything: opening a pipe would wait for somebody to write into it. Windows knows no such flag. */
const WITHOUT_WAITING = constants.O_RDONLY | (constants.O_NONBLOCK ?? 0);

/** Opens what is a file, and nothing else, for reading. */
export function openPlainFile(path: string): number {
  const file = openSync(path, WITHOUT_WAITING);
  if (fstatSync(file).isFile()) return file;
  closeSync(file);
  throw new Error(`Not a file: ${path}`);
}
