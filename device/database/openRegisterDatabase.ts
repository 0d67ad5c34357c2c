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
  let file: OpenFile;

  function drop(): void {
    copy?.close();
    copy = undefined;
    late = {};
    for (const name of ['', ...BESIDE]) rmSync(draft + name, { force: true });
  }

  function openNewest(): void {
    if (existsSync(finished)) {
      // The old file's log would be taken for the new one's.
      for (const name of BESIDE) rmSync(path + name, { force: true });
      renameSync(finished, path);
    }
    file = openDatabaseFile(path, { isReadElsewhere });
  }

  drop();
  openNewest();

  /** Asks again when the file was exchanged meanwhile. */
  async function ask<R>(question: (file: OpenFile) => Promise<R>): Promise<R> {
    const asked = file;
    const answer = await question(asked);
    return asked === file ? answer : ask(question);
  }

  /** Names are on the disk only once their folder is. Windows sees to that itself, and refuses to be asked. */
  function syncNames(): void {
    if (process.platform !== 'win32') sync(dirname(path));
  }

  function present(): OpenFile {
    if (!copy) throw new Error('The copy of the database was dropped');
    const { piece, failure } = late;
    if (failure) throw failure;
    late = {};
    if (piece) copy.write(JSON.parse(piece));
    return copy;
  }

  function writeLate(): void {
    try {
      if (copy) present();
    } catch (failure) {
      late = { failure };
    }
  }

  return {
    state: () => file.state(),
    compact: () => file.compact(),
    isWhole: () => ask((one) => one.isWhole()),
    ids: (sql: string, values: readonly SqlValue[]) => ask((one) => one.ids(sql, values)),
    // Whoever opens the file doesn't know of a copy: a request that comes late must not put it in the file's place.
    content() {
      drop();
      return file.content();
    },
    hold() {
      drop();
      return file.hold();
    },
    piece: (...[name, at, length]: Parameters<OpenFile['piece']>) =>
      (copy?.holds(name) ? copy : file).piece(name, at, length),
    write: (piece: DatabasePiece) => file.write(piece),
    abandon: () => file.abandon(),

    copy: {
      begin() {
        drop();
        const { bavail, bsize } = statfsSync(dirname(path));
        const size = [path, `${path}-wal`].reduce((sum, name) => sum + sizeOf(name), 0);
        if (bavail * bsize < size) throw new Error(NO_ROOM);
        try {
          file.copyTo(draft);
          copy = openDatabaseFile(draft, { isDraft: true });
        } catch (error) {
          drop();
          throw error;
        }
      },
      hold: () => present().hold(),
      write: (piece: DatabasePiece) => present().write(piece),
      /** The page needn't wait, and makes the next piece. It hears of a failure with its next call. */
      writeLater(piece: string) {
        present();
        late = { piece };
        setImmediate(writeLate);
      },
      finish() {
        present().close();
        if (existsSync(`${draft}-wal`)) throw new Error('The copy of the database could not be finished');
        sync(draft, 'r+');
      },
      replace() {
        renameSync(draft, finished);
        syncNames();
        copy = undefined;
        file.close(true);
        openNewest();
      },
      drop,
    },

    close() {
      drop();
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
