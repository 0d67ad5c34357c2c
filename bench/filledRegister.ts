/*
 * Creates a temporary folder, lets the register set up its database there and fills that file with
 * tickets. The caller owns the folder and has to remove it.
 */
import { mkdtemp } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { createDevice } from '../device/createDevice';
import { RealmService } from '../src/data/RealmService';
import { providePlatform } from '../src/platform/platform';
import { fillDatabase } from './fillDatabase';

/** The data folder of a register that has sold this much. */
export async function filledRegister(tickets: number, ticketsADay?: number): Promise<string> {
  const folder = await mkdtemp(join(tmpdir(), 'bench-'));
  const device = await createDevice({ dataFolder: folder });
  providePlatform(device.platform);
  // Opening creates the tables that fillDatabase needs. Store and device are closed before the
  // file is opened directly.
  await RealmService.init();
  RealmService.close();
  await device.stop();
  const file = new Database(join(folder, 'register.db'));
  fillDatabase(file, tickets, ticketsADay);
  file.close();
  return folder;
}
