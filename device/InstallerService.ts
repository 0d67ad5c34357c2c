import { readFile, realpath } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { RpcTarget } from 'capnweb';
import type { ApkInstaller } from '../src/platform/ApkInstaller';
import { runCommand } from './runCommand';

const MANIFEST = join(import.meta.dirname, '..', 'package.json');

/** It outlives the page that has asked for it. */
let running: Promise<void> | undefined;

/** Runs the installation's own command on a package. What it runs, and on which folder's files, is never the page's choice. */
export class InstallerService extends RpcTarget implements ApkInstaller {
  readonly #command: string | undefined;
  readonly #caches: string;

  constructor(command: string | undefined, caches: string) {
    super();
    this.#command = command;
    this.#caches = caches;
  }

  async getAppVersion(): Promise<string> {
    return JSON.parse(await readFile(MANIFEST, 'utf8')).version;
  }

  async installApk(path: string): Promise<void> {
    if (!this.#command) throw new Error('Nothing is set up to install with');
    const real = await realpath(path);
    if (dirname(real) !== this.#caches) throw new Error(`Outside the caches folder: ${path}`);
    // Without a shell, so that a name is never more than a name. Whoever asks again waits for the one that runs.
    running ??= runCommand(this.#command, real).finally(() => {
      running = undefined;
    });
    await running;
  }
}
