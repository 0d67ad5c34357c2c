/*
 * Puts the store through a killed process, a full disk and a commit whose answer is lost, and
 * checks after each what the page shows and what the file holds. Each test gets a register of its
 * own from `beforeEach`. The checks come in pairs: first on the records in memory, then after a
 * restart or a new opening, since a refused change must be gone from both and a stored one present
 * in both.
 */
import { spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { fileURLToPath } from 'node:url';
import Database from 'better-sqlite3';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { platform } from '../../platform/platform';
import { expectConsole } from '../../testing/expectConsole';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { loseNextAnswer } from '../../testing/loseNextAnswer';
import { roomFor } from '../../testing/roomFor';
import { RealmService } from '../RealmService';
import { CommitUnknownError } from './CommitUnknownError';

expectConsole('Realm est fermé, réinitialisation...', "Erreur lors de l'initialisation de Realm");

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(() => {
  vi.restoreAllMocks();
  return register.close();
});

const famille = (id: string, libelle = id) =>
  RealmService.getRealm().create('Famille', { id, libelle, centresProduction: [] });
/**
 * Goes through `getReadable`, because it is also called after a lost answer, when `getRealm`
 * throws.
 */
const familles = () =>
  RealmService.getReadable()
    .all('Famille')
    .toArray()
    .map(({ id }) => id);

/** Python's SQLite deletes the log when it finds nobody else at the file. A machine without Python isn't harmed. */
function lookIntoFile(): void {
  const look =
    'import sqlite3, sys; sqlite3.connect(sys.argv[1]).execute("SELECT * FROM Ticket").connection.close()';
  // Blocks until Python has ended, while the selling process goes on. The result is not looked at,
  // so a missing `python3` merely skips this disturbance.
  spawnSync('python3', ['-c', look, join(register.folder, 'register.db')]);
}

/** Sells in a process of its own, kills it after so many sales, and tells which ones it had reported as stored. */
async function sellUntilKilled(run: number, sales: number): Promise<string[]> {
  const program = fileURLToPath(new URL('../../testing/sellWithoutEnd.ts', import.meta.url));
  const child = spawn(process.execPath, ['--import', 'tsx', program, register.folder, `${run}`], {
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const stored: string[] = [];
  createInterface(child.stdout).on('line', (id) => {
    if (stored.push(id) === 3) lookIntoFile();
    // The random delay of up to 10 ms lets the kill hit different moments of a sale. Ids that
    // still arrive before it are added to `stored` and have to be found later too.
    if (stored.length === sales) setTimeout(() => child.kill('SIGKILL'), Math.random() * 10);
  });
  // `close` comes after the child's output has ended, not just the process. A child that stopped
  // by itself would show another signal and fail the test here.
  const [, signal] = await once(child, 'close');
  expect(signal).toBe('SIGKILL');
  return stored;
}

test('a kill in a stream of sales loses none that was reported, and leaves no half of another', async () => {
  const reported: string[] = [];
  RealmService.close();
  for (let run = 1; run <= 3; run++) {
    await register.loseDevice();
    // The runs wait for 20, 25 and 30 sales, and `reported` keeps growing, so later runs also
    // check the sales of earlier ones.
    reported.push(...(await sellUntilKilled(run, 15 + run * 5)));
    await register.restart();
    const file = new Database(join(register.folder, 'register.db'), { readonly: true });
    expect(file.pragma('integrity_check', { simple: true })).toBe('ok');
    file.close();

    const tickets = RealmService.getRealm().all('Ticket').toArray();
    const ids = new Set(tickets.map(({ id }) => id));
    expect(reported.filter((id) => !ids.has(id))).toEqual([]);
    // A kill can fall between storing a sale and reporting it, so each run may leave one ticket
    // more than was reported: with 45 reported after two runs, up to 47.
    expect(ids.size).toBeLessThanOrEqual(reported.length + run);
    expect(tickets.filter(({ lignes, paiements }) => lignes.length !== 10 || paiements.length !== 1)).toEqual(
      [],
    );
    // Counting the lines by themselves finds those without a ticket, which the check of each
    // ticket's own lines would miss.
    expect(RealmService.getRealm().all('LigneTicket').count()).toBe(ids.size * 10);
    RealmService.close();
  }
}, 60_000);

test('a full disk refuses the sale, and the register goes on when there is room again', async () => {
  const realm = RealmService.getRealm();
  const kept = realm.write(() => famille('kept'));
  const heard = vi.fn();
  realm.all('Famille').listen(heard);
  // Leaves room for two more blocks of 4096 bytes, far less than the 1.5 million characters of
  // `large`.
  roomFor((await platform.database.state()).total / 4096 + 2);

  const large = 'x'.repeat(1_500_000);
  // With 1 the failed creation is the last thing the transaction does; with 3 others follow it,
  // and their errors are swallowed as well. The write has to throw in both cases.
  for (const size of [1, 3]) {
    expect(() =>
      realm.write(() => {
        kept.libelle = 'new';
        for (let i = 0; i < size; i++) {
          try {
            famille(`${i}`, large);
          } catch {
            // Code that goes on after a failed write must not get the rest of it stored.
          }
        }
      }),
    ).toThrow('full');
    // The change to `kept` came before the failure and succeeded, yet it must be undone with the
    // rest.
    expect([familles(), kept.libelle]).toEqual([['kept'], 'kept']);
  }
  expect(heard).not.toHaveBeenCalled();

  roomFor(1_000_000);
  realm.write(() => famille('later', large));
  expect(familles()).toEqual(['kept', 'later']);
  await register.restart();
  expect(familles()).toEqual(['kept', 'later']);
});

test.each([
  ['stored', ['before', 'unknown']],
  ['refused', ['before']],
] as const)('a sale whose answer was lost: the next opening finds that it was %s', async (outcome, found) => {
  const realm = RealmService.getRealm();
  const before = realm.write(() => famille('before'));
  const heard = vi.fn();
  realm.all('Famille').where({ libelle: 'before' }).listen(heard);

  loseNextAnswer({ stored: outcome === 'stored' });
  let error: unknown;
  try {
    realm.write(() => famille('unknown'));
  } catch (thrown) {
    error = thrown;
  }
  expect(error).toBeInstanceOf(CommitUnknownError);
  // As long as the outcome is open, the page shows the state before the doubtful sale, in both
  // cases.
  expect(familles()).toEqual(['before']);
  // The file may have moved on: nothing may be added to what this page doesn't know.
  expect(() => realm.write(() => famille('after'))).toThrow();
  expect(() => RealmService.getRealm()).toThrow('Realm est fermé');

  // What was refused is sealed, so that it can't arrive late; losing that answer too changes nothing.
  if (outcome === 'refused') loseNextAnswer({ stored: true });
  // The second `init` is for the case in which the first one fails because its own answer was
  // lost.
  await RealmService.init().catch(() => RealmService.init());
  expect(await (error as CommitUnknownError).outcome).toBe(outcome);
  expect(familles()).toEqual(found);
  // The new opening calls the listener once with empty lists, as the doubtful record doesn't match
  // its condition.
  expect(heard).toHaveBeenCalledExactlyOnceWith({ inserted: [], changed: [], deleted: [] });
  RealmService.getRealm().write(() => {
    // `before` was fetched before the store was opened again and must still be writable. With its
    // new `libelle` it leaves the query, which the listener hears as a deletion.
    before.libelle = 'changed';
  });
  expect(heard).toHaveBeenLastCalledWith({ inserted: [], changed: [], deleted: ['before'] });
  await register.restart();
  expect(RealmService.getRealm().find('Famille', 'before')!.libelle).toBe('changed');
});
