import { chmodSync, mkdirSync } from 'node:fs';
import { join } from 'node:path';
import type { Platform } from '../src/platform/platform';
import { openDatabaseFile } from './openDatabaseFile';
import { openKeyValueFile } from './openKeyValueFile';

export type DeviceOptions = {
  /** Holds everything that the register keeps; made when it isn't there. */
  readonly dataFolder: string;
};

/** The facilities for one page, or for the product code of one test in the same process. */
export type Device = {
  readonly platform: Platform;
  /** The page is gone: gives back every socket and port, and drops an open transaction. */
  stop(): Promise<void>;
};

export async function createDevice({ dataFolder }: DeviceOptions): Promise<Device> {
  mkdirSync(dataFolder, { recursive: true, mode: 0o700 });
  chmodSync(dataFolder, 0o700);

  const listeners = new Set<() => void>();
  let open = true;
  let database = openDatabaseFile(join(dataFolder, 'register.db'));
  const keyValue = openKeyValueFile(join(dataFolder, 'keyValue.json'));

  return {
    platform: {
      os: 'android',
      connection: {
        get isOpen() {
          return open;
        },
        async reopen() {
          if (open) return;
          database = openDatabaseFile(join(dataFolder, 'register.db'));
          open = true;
        },
        onLost(listener) {
          listeners.add(listener);
          return () => listeners.delete(listener);
        },
      },
      database: {
        state: () => database.state(),
        compact: () => database.compact(),
        read: () => database.read(),
        write: (piece) => database.write(piece),
        abandon: () => database.abandon(),
      },
      keyValue,
    },
    async stop() {
      if (!open) return;
      open = false;
      database.close();
      await keyValue.close();
      for (const listener of [...listeners]) listener();
    },
  };
}
