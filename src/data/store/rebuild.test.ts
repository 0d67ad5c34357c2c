/*
 * Tests replacing a register's data as a whole, at once with `rebuild` or with pauses through
 * `rebuildInSteps`. Each test starts from one stored Famille, 'old', and then checks that readers
 * meet either the old data or the new, never a mixture. Trouble comes from mocks of the database's
 * copy, a lost device, a lost answer or a killed process. Where a test restarts the register, it
 * does so to see what the file holds and not just what memory shows.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { setTimeout as pause } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';
import Database from 'better-sqlite3';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { NO_ROOM } from '../../platform/Files';
import { platform } from '../../platform/platform';
import { expectConsole } from '../../testing/expectConsole';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { loseNextAnswer } from '../../testing/loseNextAnswer';
import { writeSale } from '../../testing/writeSale';
import { RealmService } from '../RealmService';
import { writeSurely } from '../writeSurely';
import type { RegisterStore } from './RegisterStore';
import { toEnd } from './toEnd';

expectConsole('Realm est fermé, réinitialisation...', '[data] A copy of the database could not be dropped');

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
  const realm = RealmService.getRealm();
  realm.write(() => famille('old'));
});
afterEach(() => {
  vi.restoreAllMocks();
  return register.close();
});

const famille = (id: string, libelle = id) =>
  RealmService.getRealm().create('Famille', { id, libelle, centresProduction: [] });
const familles = () =>
  RealmService.getReadable()
    .all('Famille')
    .toArray()
    .map(({ id }) => id);

/** Each step takes longer than the page may stand still. */
function* replace(...ids: string[]) {
  RealmService.getRealm().deleteAll('Famille');
  for (const id of ids) {
    famille(id, id.repeat(1000));
    vi.spyOn(performance, 'now').mockReturnValueOnce(Number.POSITIVE_INFINITY);
    yield;
  }
  // Read from inside the work, so this gives the new records while readers outside still get the
  // old ones.
  return familles();
}

test('who reads while everything is replaced sees what was there, and who writes waits until it is over', async () => {
  const realm = RealmService.getRealm();
  // Held across the replacement on purpose: it must stay readable until the end and be invalid
  // afterwards.
  const old = realm.find('Famille', 'old')!;
  const heard = vi.fn(() => realm.isClosed);
  realm.all('Famille').where({ libelle: 'old' }).listen(heard);

  // Not awaited, so the next lines run while the work stands at one of its pauses.
  const replaced = realm.rebuildInSteps(() => replace('a', 'b'));
  expect(() => realm.write(() => famille('other'))).toThrow('being replaced');
  expect([familles(), old.libelle]).toEqual([['old'], 'old']);
  // Waits until the replacement is over; without it the next write would be refused like the one
  // above.
  await RealmService.init();
  realm.write(() => famille('later'));
  // This is what the work itself returned, so 'later' is missing here although it has been written
  // by now.
  expect(await replaced).toEqual(['a', 'b']);
  expect([familles(), old.isValid]).toEqual([['a', 'b', 'later'], false]);
  // One call in all: the listener hears of the replacement once, with the realm open, and the
  // write of 'later' doesn't reach it because its libelle isn't 'old'.
  expect(heard.mock.results).toEqual([{ type: 'return', value: false }]);
  // Nobody holds this promise; `whenWritable` alone has to tell when the work is done, and the
  // restart then shows that it reached the file.
  void realm.rebuildInSteps(() => replace('a', 'b', 'later'));
  await RealmService.whenWritable();
  await register.restart();
  expect(familles()).toEqual(['a', 'b', 'later']);
});

/** The next copy can't grow. */
function fillDisk(): void {
  // SQLite doesn't lower the page limit below the present size, so a limit of 1 freezes the copy
  // as large as it is. Only the next call gets this copy; later ones get ordinary copies again.
  const copy = platform.database.copy();
  const statements = ['PRAGMA max_page_count = 1'];
  copy.write({ first: true, statements, runs: [[0]], last: true });
  vi.spyOn(platform.database, 'copy').mockReturnValueOnce(copy);
}

// The first case needs no outside trouble, since the work throws at its end. The timer of the
// third fires only when the work first pauses, so the device goes in the middle of it.
test.each([
  ['the work fails', 'No more', () => {}],
  ['the disk is full', 'full', fillDisk],
  ['the device goes', 'gone|lost', () => void setTimeout(() => register.loseDevice())],
])('all stays as it was when %s', async (_, reason, trouble) => {
  const realm = RealmService.getRealm();
  const work = function* () {
    yield* replace('a', 'b');
    // About 5 million characters, far more than the free space in a copy that can't grow.
    for (let i = 0; i < 100; i++) famille(`${i}`, 'x'.repeat(50_000));
    yield;
    throw new Error('No more');
  };
  trouble();
  await expect(realm.rebuildInSteps(work)).rejects.toThrow(new RegExp(reason));
  await RealmService.init();
  expect(familles()).toEqual(['old']);
  // A failed replacement must not leave the register locked: this write has to succeed and, after
  // the restart, stand in the file beside 'old'.
  realm.write(() => famille('later'));
  await register.restart();
  expect(familles()).toEqual(['old', 'later']);
});

test('without room for a copy, or for the rest of it, deleting goes on in the file itself', async () => {
  const realm = RealmService.getRealm();
  fillDisk();
  // The work may run a second time, first in the copy and then in the file, so it begins by
  // deleting and gives the same result however often it runs.
  realm.rebuild(() => {
    realm.deleteAll('Famille');
    famille('new', 'x'.repeat(100_000));
  });
  expect(familles()).toEqual(['new']);
  // Like a full disk, a reader keeps the copy's log from coming into its file.
  let reader: Database.Database | undefined;
  realm.rebuild(() => {
    // Opened on the first run only. The open transaction holds its view of the draft until the
    // reader is closed.
    reader ??= new Database(join(register.folder, 'register.db-draft')).exec(
      'BEGIN; SELECT 1 FROM "Famille"',
    );
    realm.deleteAll('Famille');
    famille('newer');
  });
  reader?.close();
  expect(familles()).toEqual(['newer']);
  vi.spyOn(platform.database, 'copy').mockImplementation(() => {
    throw new Error(NO_ROOM);
  });
  realm.rebuild(() => realm.deleteAll('Famille'));
  expect(familles()).toEqual([]);
  // Work in steps has no such way out: it pauses while others read, so without a copy it is
  // refused.
  await expect(realm.rebuildInSteps(() => replace('a'))).rejects.toThrow(NO_ROOM);
});

test.each([
  ['stored', ['new']],
  ['refused', ['old']],
] as const)(
  'nobody has to guess when the answer to the last step is lost, and all was %s',
  async (outcome, found) => {
    // Whether the step took effect is settled here, but the caller gets no answer either way.
    loseNextAnswer({ stored: outcome === 'stored' });
    const replaced = writeSurely(() => {
      RealmService.getRealm().deleteAll('Famille');
      famille('new');
    }, 'rebuild').then(
      () => 'stored',
      () => 'refused',
    );
    // The lost answer closes the realm at once; `init` opens it again, and only then can the
    // outcome be known.
    expect(() => RealmService.getRealm()).toThrow('Realm est fermé');
    await RealmService.init();
    // The promise and the data must agree: 'stored' with 'new', or 'refused' with 'old'.
    expect([await replaced, familles()]).toEqual([outcome, found]);
  },
);

test.each([
  ['in a copy', true],
  ['where no copy can stand still', false],
])('records that come before those that they lead to find them in the end, %s', async (_, isHeld) => {
  const { copy } = platform.database;
  // `copy` was taken before the spy was set, so this calls the real one and replaces just its
  // `hold`.
  if (!isHeld)
    vi.spyOn(platform.database, 'copy').mockImplementation(() => ({ ...copy(), hold: () => null }));
  const realm = RealmService.getRealm() as RegisterStore;
  const indexes = () =>
    realm.memory.rows(`SELECT "name" FROM "sqlite_schema" WHERE "type" = 'index' ORDER BY 1`);
  // Compared again at the end, since the replacement must leave the same indexes as it found.
  const before = indexes();
  const lignes = realm.rebuild(() => {
    realm.deleteAll('Ticket', 'LigneTicket', 'SousArticle');
    realm.readLater('LigneTicket', 'SousArticle');
    const ticket = writeSale(realm, { id: 't', lines: 0 });
    // These lines don't exist yet, and 'none' never will. The list must end as t2-1, t2-0: the
    // unknown id left out, the others in the order given here, not in that of their creation.
    realm.connectLater(ticket, 'lignes', ['t2-1', 'none', 't2-0']);
    const price = { prixUnitaire: 0, tauxTVA: 0, montantTVA: 0, montantTTC: 0 };
    const rest = { ...price, quantite: 1, ordre: 0, numeroGroupe: 0, dateCreation: new Date() };
    // The id 'a' comes twice, so its second round updates the first: 'Rouge' is gone in the end,
    // and two options remain, not three.
    for (const [id, libelle] of [
      ['a', 'Rouge'],
      ['b', 'Bleu'],
      ['a', 'Vert'],
    ] as const) {
      const option = realm.createOrUpdate('SousArticle', { id, libelle, ...rest });
      realm.connectLater(option, 'ligneTicket', ['t2-1']);
    }
    writeSale(realm, { id: 't2', lines: 2 });
    // In a copy, types named in `readLater` can't be found by id until `connect` has run.
    if (isHeld) expect(realm.find('LigneTicket', 't2-0')).toBeNull();
    toEnd(realm.connect());
    return realm.find('Ticket', 't')!.lignes.map(({ id }) => id);
  });
  expect(lignes).toEqual(['t2-1', 't2-0']);
  const options = realm.all('SousArticle').sortBy('libelle');
  expect(Array.from(options, ({ libelle, ligneTicket }) => [libelle, ligneTicket?.id])).toEqual([
    ['Bleu', 't2-1'],
    ['Vert', 't2-1'],
  ]);
  expect(indexes()).toEqual(before);
});

/** `KILLS=100 npx vitest run rebuild.test` */
const { KILLS = 6 } = process.env;

test('a kill at any moment leaves all old data or all new ones', async () => {
  const program = fileURLToPath(new URL('../../testing/rebuildWithoutEnd.ts', import.meta.url));
  // The child process works in the same folder, so the test lets go of it first and takes it back
  // after each kill.
  RealmService.close();
  await register.loseDevice();
  let last = 0;
  for (let kill = 0; kill < Number(KILLS); kill++) {
    const child = spawn(process.execPath, ['--import', 'tsx', program, register.folder, `${last + 1}`], {
      stdio: ['ignore', 'pipe', 'inherit'],
    });
    const first = last + 1;
    // The first line shows that the child is at work; the kill follows up to 100 ms later, at a
    // random point of some later run.
    createInterface(child.stdout).on('line', (run) => {
      last = Number(run);
      if (last === first) void pause(Math.random() * 100).then(() => child.kill('SIGKILL'));
    });
    // Comes after the child's output has closed too, not just after its end.
    await once(child, 'close');

    await register.restart();
    const file = new Database(join(register.folder, 'register.db'), { readonly: true });
    expect(file.pragma('integrity_check', { simple: true })).toBe('ok');
    file.close();
    const tickets = RealmService.getRealm().all('Ticket').toArray();
    const runs = new Set(tickets.map(({ totalTTC }) => totalTTC));
    // Each run gives all of its tickets one total, so two different totals among the 20 would mean
    // that old and new data were mixed.
    expect([tickets.length, runs.size]).toEqual([20, 1]);
    expect(RealmService.getRealm().all('LigneTicket').count()).toBe(100);
    // With 7 as the last number heard, the file may hold run 7, or run 8 if the kill came before
    // its number got out.
    expect([last, last + 1]).toContain([...runs][0]);
    // The next child counts on from what was really stored, so its totals differ from those in the
    // file.
    last = [...runs][0]!;
    RealmService.close();
    await register.loseDevice();
  }
  // The loop ends with the register closed, and `afterEach` expects an open one.
  await register.restart();
}, 600_000);
