/*
 * Gives a backup in memory and one in a file the same interface, so that a restore needn't know
 * which it has. The caller opens it, steps through `read`, which passes records to `onRecord`,
 * takes the head from the generator's return value, and closes it at the end. A file is parsed
 * piece by piece.
 */
import { platform } from '../../platform/platform';
import type { BackupFile } from './BackupFile';
import { type JsonPath, walkJson } from './walkJson';

/** What a backup says besides its records. */
export type BackupHead = {
  readonly date?: unknown;
  readonly metadata?: unknown;
  readonly settings?: unknown;
};

type OnRecord = (key: string, record: unknown) => void;

/** A backup that can be gone through once. */
export type BackupSource = {
  /** Hands over the records under the keys that are wanted, one in each step. */
  read(wants: (key: string) => boolean, onRecord: OnRecord): Generator<void, BackupHead>;
  close(): void;
};

/**
 * Filters files only; a document in memory returns everything beside `data` as its head.
 */
const HEAD = ['date', 'metadata', 'settings'];
const CLOUD_MEMBER = 'backup_data';

/** `onRead` hears which share of it was read, between 0 and 1. */
export async function openBackup(
  backup: unknown,
  onRead: (share: number) => void = () => {},
): Promise<BackupSource> {
  // A document in memory has nothing to close and reports no progress.
  if (!isBackupFile(backup)) return { read: (...how) => readPayload(backup, ...how), close() {} };
  const { size } = await platform.files.stat(backup.file);
  const text = await platform.files.openText(backup.file);
  let length = 0;
  const next = () => {
    const piece = text.next();
    length += piece?.length ?? 0;
    // With a size of 1000 and two pieces of 400 the share is 0.8; the cap keeps it from passing 1.
    onRead(Math.min(1, length / size));
    return piece;
  };
  return { read: (...how) => readText(next, ...how), close: () => text.close() };
}

export const isBackupFile = (backup: unknown): backup is BackupFile =>
  typeof (backup as BackupFile | null)?.file === 'string';

function* readPayload(
  payload: unknown,
  wants: (key: string) => boolean,
  onRecord: OnRecord,
): Generator<void, BackupHead> {
  // Null counts as an empty backup, and a member of `data` that isn't a list is passed over.
  const { data, ...head } = (payload ?? {}) as BackupHead & { readonly data?: object };
  for (const [key, records] of Object.entries(data ?? {}))
    if (wants(key) && Array.isArray(records))
      for (const record of records) {
        onRecord(key, record);
        yield;
      }
  return head;
}

function* readText(
  next: () => string | null,
  wants: (key: string) => boolean,
  onRecord: OnRecord,
): Generator<void, BackupHead> {
  const head: Record<string, unknown> = {};
  // Makes both layouts look alike: ['backup_data', 'data', 'ticket', 3] becomes ['data', 'ticket',
  // 3].
  const within = (path: JsonPath) => (path[0] === CLOUD_MEMBER ? path.slice(1) : path);
  yield* walkJson(next, {
    // Enters the outer objects, `data` and the lists directly in it. Records stay closed here, so
    // each arrives whole.
    opens(path, isList) {
      const [member, ...rest] = within(path);
      if (member === undefined) return !isList;
      return member === 'data' && (isList ? rest.length === 1 : rest.length === 0);
    },
    wants(path) {
      // ['data', 'ticket', 3] has a place and is a record; ['data', 'ticket'] has none and isn't
      // taken as a value.
      const [member, key, place] = within(path);
      if (member === 'data') return place !== undefined && wants(String(key));
      return key === undefined && HEAD.includes(String(member));
    },
    visit(path, value) {
      const [member, key] = within(path);
      if (member === 'data') onRecord(String(key), value);
      else head[String(member)] = value;
    },
  });
  return head;
}
