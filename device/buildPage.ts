import { execFileSync } from 'node:child_process';
import { readdirSync, statSync, utimesSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { holdLock } from './holdLock';

const SOURCES = ['index.html', 'guest.html', 'package-lock.json', 'vite.config.ts', 'public', 'src'];
/** Its time is that of the sources that were built; a build that was cut short leaves none. */
const MARK = 'dist/.built';
const LONGEST_BUILD = 5 * 60_000;

/** Builds the page in `dist` if it isn't there or is older than its sources. */
export function buildPage(root: string): void {
  if (isBuilt(root)) return;
  const lock = holdLock(join(root, 'node_modules/.building'), LONGEST_BUILD);
  try {
    if (isBuilt(root)) return;
    console.log('Preparing the register …');
    const begun = new Date();
    // In a process of its own, because the tools take more memory than the register.
    execFileSync(process.execPath, ['node_modules/vite/bin/vite.js', 'build', '--logLevel', 'warn'], {
      cwd: root,
      stdio: 'inherit',
      // Whoever starts the register, a test for one, may have set another: the page would be twice as slow.
      env: { ...process.env, NODE_ENV: 'production' },
    });
    writeFileSync(join(root, MARK), '');
    utimesSync(join(root, MARK), begun, begun);
  } finally {
    lock?.release();
  }
}

function isBuilt(root: string): boolean {
  const built = changed(join(root, MARK));
  return SOURCES.every((source) => {
    const path = join(root, source);
    const inside = statSync(path).isDirectory()
      ? readdirSync(path, { recursive: true, encoding: 'utf8' })
      : [];
    return [path, ...inside.map((name) => join(path, name))].every((one) => changed(one) <= built);
  });
}

function changed(path: string): number {
  return statSync(path, { throwIfNoEntry: false })?.mtimeMs ?? 0;
}
