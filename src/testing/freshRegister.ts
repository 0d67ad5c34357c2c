import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createDevice } from '../../device/createDevice';
import type { DeviceOptions } from '../../device/DeviceService';
import { RealmService } from '../data/RealmService';
import { successCard } from '../payment/dialog/successCard';
import { providePlatform } from '../platform/platform';
import { wait } from '../platform/time/wait';
import { allTurnsEnded } from '../printing/transports/takeTurn';

/** A printer that hangs on purpose holds up no more than this. */
const PRINTS_MS = 2000;

export type TestRegister = {
  /** Where its device keeps the database file, `register.db`, and everything else. */
  readonly folder: string;
  /** Ends the device and starts another one on the same folder, as after a power cut. */
  restart(): Promise<void>;
  /** Takes the device away from the page, which goes on; `RealmService.init` finds it again. */
  loseDevice(): Promise<void>;
  /** Ends the device and removes the folder. */
  close(): Promise<void>;
};

/** An empty register with an open database, its device in this process and its files in a temporary folder. */
export async function freshRegister(machine: Omit<DeviceOptions, 'dataFolder'> = {}): Promise<TestRegister> {
  const folder = await mkdtemp(join(tmpdir(), 'register-'));

  async function start() {
    const device = await createDevice({
      peripherals: {},
      volumes: async () => [],
      ...machine,
      dataFolder: folder,
    });
    providePlatform(device.platform);
    await RealmService.init();
    return device;
  }

  async function stop() {
    RealmService.close();
    await device.stop();
  }

  let device = await start();
  return {
    folder,
    async restart() {
      await stop();
      device = await start();
    },
    loseDevice: () => device.stop(),
    async close() {
      successCard.set(null);
      // Torn from its printer, what is printing now would try again through the next test's register.
      await Promise.race([allTurnsEnded(), wait(PRINTS_MS)]);
      await stop();
      await rm(folder, { recursive: true, force: true });
    },
  };
}
