/*
 * Plays random steps on a register whose database is read piece by piece, and makes reads, writes
 * and openings fail on purpose. `open` wraps the reading of pieces so that the counter `readable`
 * decides which read fails, and the tests set this counter around the work they want to disturb.
 * `changes` holds steps that need a write around them, `troubles` those that bring their own. In
 * the end `expectSameRows` compares the page's rows with the file's.
 */
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import Database from 'better-sqlite3';
import fc from 'fast-check';
import { beforeAll, expect, test, vi } from 'vitest';
import { platform } from '../../platform/platform';
import { compareCopies } from '../../testing/compareCopies';
import { expectConsole } from '../../testing/expectConsole';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { loseNextAnswer } from '../../testing/loseNextAnswer';
import { roomFor } from '../../testing/roomFor';
import { writeSale } from '../../testing/writeSale';
import { generateUUID } from '../generateUUID';
import { RealmService } from '../RealmService';
import { writeSurely } from '../writeSurely';
import { atLeast, contains } from './conditions';
import type { RegisterStore } from './RegisterStore';

/**
 * Random days of a register whose database is fetched in pieces, compared with one that is read whole:
 * `RUNS=100 LENGTH=1000 npx vitest run pieces.test`. `STEPS='[…]'` plays steps that failed again.
 */
type Step = readonly [name: string, x: number, y: number];

/**
 * Hoisted because `vi.mock` is moved above the imports. The mock reads the flag at each call, so a
 * step can switch compacting on for a single restart.
 */
const config = vi.hoisted(() => ({ shouldCompact: false }));
vi.mock('./largeFile', () => ({
  isLarge: () => true,
  KEPT_AT_MOST: 32 * 65536,
  PART_AT_MOST: 1000,
  LOG_AT_MOST: 2 ** 16,
  LOG_IN_ANY_CASE: 2 ** 22,
}));
vi.mock('./shouldCompact', () => ({ shouldCompact: () => config.shouldCompact }));

expectConsole(
  'Realm est fermé, réinitialisation...',
  "Erreur lors de l'initialisation de Realm",
  '[data] A piece of the database could not be read',
  '[data] The database has to be opened anew',
);

let register: TestRegister;
/** After so many more pieces one can't be read. */
let readable = Number.POSITIVE_INFINITY;
let copies: Awaited<ReturnType<typeof compareCopies>>;
beforeAll(async () => {
  copies = await compareCopies();
});

const realm = () => RealmService.getRealm() as RegisterStore;

async function open(): Promise<void> {
  register = await freshRegister();
  const { hold } = platform.database;
  platform.database.hold = () => {
    const held = hold()!;
    // Lets `readable` pieces through and fails the next one only: with 2, the third read throws,
    // and later ones work again because the counter is below zero. Infinity minus one is still
    // infinity, so by default no read fails.
    const read = (at: number, length: number) => {
      if (readable-- === 0) throw new Error('The connection was reset');
      return held.read(at, length);
    };
    return { ...held, read };
  };
}

/** Writes on after whatever fails, as some code does. */
function writeOn(...works: (() => unknown)[]): void {
  // The errors are swallowed inside the transaction, so it is up to `write` itself to refuse the
  // whole when one of the works has failed.
  realm().write(() => {
    for (const work of works)
      try {
        work();
      } catch {}
  });
}

const sell = (lines: number, length: number) =>
  writeSale(realm(), {
    id: generateUUID(),
    lines,
    total: length,
    commentaire: (ordre) => 'x'.repeat(length * ordre),
  });

function log(records: number, length: number): void {
  for (let i = 0; i < records; i++) {
    // The messages begin with 0 to 6 in turn, so the search for `${x % 7} Y` in `ask` finds about
    // one in seven, and only if case is ignored.
    const message = `${i % 7} ${'y'.repeat(length * 20)}`;
    const entry = { timestamp: new Date(i * 1000), level: 'info', source: 'tpe', action: 'connect', message };
    realm().create('TpeLog', { id: generateUUID(), ...entry });
  }
}

/** Some tickets in a row. */
const some = (x: number, y: number) =>
  realm()
    .all('Ticket')
    .toArray()
    .slice(x, x + y);

/**
 * Sends queries with sorting, limits, links and text search, and drops the results. With an `x` of
 * 10 the first one takes entries from second 50 on, sorts them by message and keeps ten.
 */
function ask(x: number): void {
  const readable = RealmService.getReadable();
  readable
    .all('TpeLog')
    .where({ timestamp: atLeast(new Date(x * 5000)) })
    .sortBy('message')
    .limit(x)
    .toArray();
  readable
    .all('TpeLog')
    .where({ message: contains(`${x % 7} Y`) })
    .count();
  for (const ticket of readable.all('Ticket').sortBy('totalTTC', 'descending').limit(x))
    ticket.lignes.map(({ commentaire }) => commentaire);
  readable
    .all('LigneTicket')
    .where({ ticket: { totalTTC: x } })
    .toPlain();
}

const changes: Readonly<Record<string, (x: number, y: number) => unknown>> = {
  sell: (x, y) => sell(x % 15, y),
  log: (x, y) => log(x * 10, y),
  remove: (x, y) => realm().delete(some(x, y)),
  empty: () => realm().deleteAll('TpeLog'),
  change(x, y) {
    for (const ticket of some(x, y)) {
      ticket.numero = 'z'.repeat(x * 40);
      ticket.lignes = ticket.lignes.slice(1);
    }
  },
};
/**
 * Picks one of the five changes by `x` and hands over the numbers swapped: `change(7, 3)` has
 * remainder 2 and calls `remove(3, 7)`, which skips three tickets and deletes up to seven. The 5
 * must match the number of entries in `changes`. Has to run inside a write or a rebuild.
 */
const change = (x: number, y: number) => Object.values(changes)[x % 5]!(y, x);

const troubles: Readonly<Record<string, (x: number, y: number) => Promise<void> | void>> = {
  ask,
  undone(x, y) {
    const fail = () =>
      realm().write(() => {
        change(x, y);
        change(y, x);
        log(x * 10, y);
        throw new Error('undone');
      });
    expect(fail).toThrow('undone');
  },
  renew: () => realm().renew(),
  rebuild(x, y) {
    realm().rebuild(() => {
      change(x, y);
      if (x % 3 === 0) realm().deleteAll('TpeLog');
      change(y, x);
    });
  },
  async unread(x, y) {
    realm().renew();
    // Between 0 and 7 pieces can be read before one fails. The steps may need fewer than that, so
    // an error is accepted but not demanded.
    readable = x % 8;
    try {
      writeOn(
        () => change(x, y),
        () => ask(x),
        () => change(y, x),
      );
    } catch (error) {
      expect(String(error)).toContain('disk I/O error');
    }
    // Must be reset before `init`, or the new opening could hit the failing piece itself.
    readable = Number.POSITIVE_INFINITY;
    await RealmService.init();
  },
  restart: () => register.restart(),
  async compact() {
    config.shouldCompact = true;
    await register.restart();
    config.shouldCompact = false;
  },
  async away(x, y) {
    await register.loseDevice();
    // Without the device a query may still succeed or fail with a read error; both are accepted.
    // The write after it has to fail.
    for (const time of [x, y])
      try {
        ask(time);
      } catch (error) {
        expect(String(error)).toContain('disk I/O error');
      }
    expect(() => realm().write(() => change(x, y))).toThrow();
    await RealmService.init();
  },
  async lost(x, y) {
    // An even `x` means the sale was stored, an odd one that it was not. The caller gets the same
    // error either way, and `init` has to find out which it was.
    loseNextAnswer({ stored: x % 2 === 0 });
    expect(() => realm().write(() => sell(x, y))).toThrow('Nobody knows');
    await RealmService.init();
  },
  async full(x) {
    // Leaves 0 to 4 blocks of 4096 bytes, while the 400 entries carry 4000 characters of message
    // each, 1.6 million together.
    roomFor((await platform.database.state()).total / 4096 + (x % 5));
    try {
      realm().write(() => log(400, 200));
    } catch (error) {
      expect(String(error)).toContain('full');
    }
    roomFor(1_000_000);
  },
  /** Another program reads the file, so that the log can't be brought into it. */
  async elsewhere(x, y) {
    const reader = new Database(join(register.folder, 'register.db'), { readonly: true });
    // `BEGIN` alone doesn't hold on to a state of the file; the `SELECT` does, until the reader is
    // closed. Sales, a renewal and a restart happen in the meantime.
    reader.exec('BEGIN; SELECT 1 FROM "Ticket"');
    realm().write(() => sell(x, y));
    realm().renew();
    realm().write(() => change(x, y));
    await register.restart();
    realm().write(() => sell(y, x));
    reader.close();
    realm().write(() => change(y, x));
  },
};

/** Every row as the page has it and as it lies in the file. */
function expectSameRows(): void {
  const { memory } = realm();
  expect(memory.rows('PRAGMA integrity_check')).toEqual([['ok']]);
  const file = new Database(join(register.folder, 'register.db'), { readonly: true });
  const tables = file.prepare(`SELECT "name" FROM "sqlite_schema" WHERE "type" = 'table'`).pluck().all();
  // `raw` gives rows as arrays, the form that `memory.rows` has. The order is compared too.
  for (const table of tables)
    expect(memory.rows(`SELECT * FROM "${table}"`)).toEqual(
      file.prepare(`SELECT * FROM "${table}"`).raw().all(),
    );
  file.close();
}

async function play(steps: readonly Step[]): Promise<void> {
  await open();
  // Without this check the steps would also pass on a copy that was read whole, and prove nothing
  // about pieces.
  expect(realm().memory.isPaged).toBe(true);
  try {
    for (const [name, x, y] of steps) {
      if (name in changes) realm().write(() => changes[name]!(x, y));
      else await troubles[name]!(x, y);
      // Pieces arrive in between.
      await setTimeout();
    }
    expectSameRows();
  } finally {
    await register.close();
  }
}

test('a sale in which a piece could not be read is refused whole, and the next one is stored', async () => {
  await open();
  realm().write(() => {
    log(3000, 20);
    for (let i = 0; i < 30; i++) sell(10, 20);
  });
  realm().renew();
  // The failing read lies between two sales, so the first is already made when it happens and the
  // second comes after it.
  const sale = (pieces: number) =>
    writeOn(
      () => sell(1, 1),
      () => {
        readable = pieces;
        ask(99);
      },
      () => sell(2, 2),
    );
  expect(() => sale(0)).toThrow('disk I/O error');
  expectSameRows();
  sale(Number.POSITIVE_INFINITY);
  expectSameRows();
  // The 30 sales from the start and the two of the second attempt; those of the refused one are
  // missing.
  expect(realm().all('Ticket').count()).toBe(32);
  await register.close();
});

test.each([
  ['write', [0, 1, 4]],
  ['rebuild', [0, 1, 4, 6, 8, 12]],
] as const)('a %s that was stored counts as stored, whatever can’t be read after it', async (how, counts) => {
  await open();
  realm().write(() => {
    for (let i = 0; i < 30; i++) sell(10, 1000);
  });
  const { write, copy } = platform.database;
  let pieces = 0;
  // The counter is set only after the real write has returned, so the change is in the file before
  // a read can fail. The copy's `replace` below does the same for a rebuild.
  platform.database.write = (piece) => {
    write(piece);
    readable = pieces;
  };
  platform.database.copy = () => {
    const made = copy();
    const replace = () => {
      made.replace();
      readable = pieces;
    };
    return { ...made, replace };
  };
  const heard = vi.fn();
  const tickets = realm().all('Ticket').where({ totalTTC: 1000 });
  realm()
    .all('LigneTicket')
    .where({ ticket: { totalTTC: 1000 }, commentaire: contains('x') })
    .listen(heard);
  // Assigns the outer `pieces`, which the wrapped `write` and `replace` read when they are called.
  for (pieces of counts) {
    realm().renew();
    heard.mockClear();
    const before = tickets.count();
    // Not awaited yet: the store may first have to be opened again, which takes readable pieces
    // and the `init` below.
    const stored = writeSurely(() => {
      tickets.first()!.totalTTC = 7;
    }, how);
    readable = Number.POSITIVE_INFINITY;
    await RealmService.init();
    await stored;
    // The ticket with the new total leaves the query. Exactly one fewer and one call of the
    // listener show that the work was neither lost nor done twice.
    expect([tickets.count(), heard.mock.calls.length]).toEqual([before - 1, 1]);
  }
  await register.close();
});

test('what became of a sale is known in the end, wherever opening the database again fails', async () => {
  await open();
  realm().write(() => {
    for (let i = 0; i < 30; i++) sell(10, 1000);
  });
  realm()
    .all('LigneTicket')
    .where({ commentaire: contains('x') })
    .listen(() => {});
  loseNextAnswer({ stored: false });
  // The `catch` is attached at once, as the refusal may arrive while the loop below is still
  // opening the database.
  const stored = writeSurely(() => sell(1, 1)).catch(() => 'refused');
  // Each round allows one piece more than the last. With `pieces` at 3 the fourth read throws and
  // leaves `readable` below zero, so another round follows. The loop ends when an opening got by
  // without a failed read and the store takes writes, so each place where a read can fail has been
  // tried.
  for (let pieces = 0; readable < 0 || !RealmService.takesWrites(); pieces++) {
    readable = pieces;
    await RealmService.init().catch(() => {});
  }
  readable = Number.POSITIVE_INFINITY;
  expect(await stored).toBe('refused');
  await register.close();
});

test('a long log is brought into the file once nobody sells', async () => {
  register = await freshRegister();
  const logSize = async () => (await platform.database.state()).log;
  const write = () => realm().write(() => log(100, 99));
  write();
  const before = await logSize();
  expect(before).toBeGreaterThan(100 * 99 * 20);
  // The log is already longer than the mocked `LOG_AT_MOST` of 65536 bytes, but something was
  // written just now, so it has to stay.
  await RealmService.shortenLog();
  expect(await logSize()).toBe(before);

  const now = Date.now();
  // Moves the clock ten minutes ahead, so that the last write seems long past.
  vi.spyOn(Date, 'now').mockReturnValue(now + 10 * 60_000);
  await RealmService.shortenLog();
  vi.restoreAllMocks();
  expect(await logSize()).toBe(0);

  // Nor does it grow for ever where somebody always sells.
  while ((await logSize()) <= 2 ** 22) write();
  // The clock is the real one again and the last write is recent; now the size alone, above the
  // mocked `LOG_IN_ANY_CASE`, has to be enough.
  await RealmService.shortenLog();
  expect(await logSize()).toBe(0);
  write();
  expectSameRows();
  await register.close();
});

const { RUNS = 3, LENGTH = 60, SEED, STEPS } = process.env;

test.runIf(STEPS)('these steps', () => play(JSON.parse(STEPS!)));

test('a database that is fetched in pieces answers like one that was read whole, whatever happens', async () => {
  const often = ['sell', 'sell', 'sell', 'sell', 'log', 'log', 'change', 'ask', 'ask', 'undone', 'renew'];
  const all = [...Object.keys(changes), ...Object.keys(troubles)];
  // The frequent steps are listed three times beside one of each kind: `sell` takes 13 of 49
  // places, a rare one such as `full` just one. This way the database grows between the troubles.
  const names = fc.constantFrom(...often, ...often, ...often, ...all);
  const steps = fc.array(fc.tuple(names, fc.nat(99), fc.nat(99)), {
    minLength: Number(LENGTH),
    maxLength: Number(LENGTH),
  });
  // `endOnFailure` reports the first failing steps without looking for a shorter example, which
  // would replay these long runs many times. They can be played again through `STEPS`, or the
  // whole run through `SEED`.
  await fc.assert(fc.asyncProperty(steps, play), {
    numRuns: Number(RUNS),
    endOnFailure: true,
    ...(SEED && { seed: Number(SEED) }),
  });
  // Guards against a run that passes because hardly anything was compared.
  expect(copies.answers()).toBeGreaterThan(1000);
}, 1_000_000_000);
