import {
  closeSync,
  existsSync,
  fsyncSync,
  openSync,
  renameSync,
  rmSync,
  statfsSync,
  statSync,
} from 'node:fs';
import { dirname } from 'node:path';
import type { DatabasePiece, SqlValue } from '../../src/platform/DatabaseFile';
import { NO_ROOM } from '../../src/platform/Files';
import { type OpenFile, openDatabaseFile } from './openDatabaseFile';

/** What SQLite puts beside a database file. */
const BESIDE = ['-wal', '-shm'];

/**
 * The register's database file, and beside it the copy that is to take its place. The copy counts from the moment at
 * which it gets its second name: whoever opens the database then finishes the exchange.
 */
export function openRegisterDatabase(path: string, isReadElsewhere = () => false) {
  const draft = `${path}-draft`;
  const finished = `${path}-finished`;
  let copy: OpenFile | undefined;
  /** A piece that the copy still has to get, and why it couldn't. */
  let late: { readonly piece?: string; readonly failure?: unknown } = {};

  function drop(): void {
    copy?.close();
    copy = undefined;
    late = {};
    for (const name of ['', ...BESIDE]) rmSync(draft + name, { force: true });
  }

  /** Names are on the disk only once their folder is. Windows sees to that itself, and refuses to be asked. */
  function syncNames(): void {
    if (process.platform === 'win32') return;
    try {
      sync(dirname(path));
    } catch (error) {
      // Some disks in the network refuse, too. SQLite goes on in the same way.
      console.error('The names of the database files could not be brought to the disk:', error);
    }
  }

  function open(): OpenFile {
    if (existsSync(finished)) {
      // The old file's log would be taken for the new one's.
      for (const name of BESIDE) rmSync(path + name, { force: true });
      syncNames();
      renameSync(finished, path);
    }
    return openDatabaseFile(path, { isReadElsewhere });
  }

  drop();
  let file = open();
  /** A copy counts in its place: what it got now would be lost. */
  let isReplaced = false;

  /** Finishes an exchange that failed halfway. */
  function present(): OpenFile {
    if (isReplaced) file = open();
    isReplaced = false;
    return file;
  }

  /** Asks again when the file was exchanged meanwhile. */
  async function ask<R>(question: (file: OpenFile) => Promise<R>): Promise<R> {
    const asked = present();
    const answer = await question(asked);
    return asked === file ? answer : ask(question);
  }

  function wholeCopy(): OpenFile {
    if (!copy) throw new Error('The copy of the database was dropped');
    const { piece, failure } = late;
    if (failure) throw failure;
    late = {};
    if (piece) copy.write(JSON.parse(piece));
    return copy;
  }

  function writeLate(): void {
    try {
      if (copy) wholeCopy();
    } catch (failure) {
      late = { failure };
    }
  }

  return {
    state: () => present().state(),
    compact: () => present().compact(),
    isWhole: () => ask((one) => one.isWhole()),
    ids: (sql: string, values: readonly SqlValue[]) => ask((one) => one.ids(sql, values)),
    // Whoever opens the file doesn't know of a copy: a request that comes late must not put it in the file's place.
    content() {
      drop();
      return present().content();
    },
    hold() {
      drop();
      return present().hold();
    },
    piece: (...[name, at, length]: Parameters<OpenFile['piece']>) =>
      (copy?.holds(name) ? copy : present()).piece(name, at, length),
    write(piece: DatabasePiece) {
      // The copy lacks it, and must not take the file's place.
      if (copy) drop();
      present().write(piece);
    },
    abandon: () => present().abandon(),

    copy: {
      begin() {
        drop();
        const { bavail, bsize } = statfsSync(dirname(path));
        const size = [path, `${path}-wal`].reduce((sum, name) => sum + sizeOf(name), 0);
        if (bavail * bsize < size) throw new Error(NO_ROOM);
        try {
          present().copyTo(draft);
          copy = openDatabaseFile(draft, { isDraft: true });
        } catch (error) {
          drop();
          throw error;
        }
      },
      hold: () => wholeCopy().hold(),
      write: (piece: DatabasePiece) => wholeCopy().write(piece),
      /** The page needn't wait, and makes the next piece. It hears of a failure with its next call. */
      writeLater(piece: string) {
        wholeCopy();
        late = { piece };
        setImmediate(writeLate);
      },
      finish() {
        wholeCopy().close();
        // SQLite leaves its log where the file has no room to grow, and says nothing.
        if (existsSync(`${draft}-wal`)) throw new Error(NO_ROOM);
        sync(draft, 'r+');
      },
      replace() {
        renameSync(draft, finished);
        copy = undefined;
        isReplaced = true;
        syncNames();
        file.close(true);
        present();
      },
      drop,
    },

    close() {
      drop();
      isReplaced = false;
      file.close();
    },
  };
}

const sizeOf = (path: string) => statSync(path, { throwIfNoEntry: false })?.size ?? 0;

function sync(path: string, flags = 'r'): void {
  const opened = openSync(path, flags);
  try {
    fsyncSync(opened);
  } finally {
    closeSync(opened);
  }
}
