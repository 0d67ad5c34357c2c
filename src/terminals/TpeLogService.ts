/*
 * Keeps a journal of terminal operations in the `TpeLog` table and turns it, or the log files of
 * the terminal's SDK, into one text file that is saved and then shared. Entries come in through
 * `log`, are read back by `getLogs`, and become lines of text in an export. Writing, reading and
 * the routine purge swallow their failures, since the journal must not disturb a payment. Exports
 * and deletions that somebody asked for let theirs reach the caller.
 */
import { answerOr } from '../data/answerOr';
import { logFailure } from '../data/logFailure';
import { RealmService } from '../data/RealmService';
import type { TpeLog } from '../data/records';
import { atLeast, atMost, below, both } from '../data/store/conditions';
import { i18n } from '../i18n/i18n';
import { platform } from '../platform/platform';
import type { NativeLogFile } from '../platform/WorldlineTim';
import { formatLogSize } from './formatLogSize';

type LogLevel = 'info' | 'warn' | 'error';

const LOCALE = 'fr-CH';
const SECONDS = {
  day: '2-digit',
  month: '2-digit',
  year: 'numeric',
  hour: '2-digit',
  minute: '2-digit',
  second: '2-digit',
} as const;

const day = (date: Date | undefined, otherwise: string) => date?.toLocaleDateString(LOCALE) ?? otherwise;

/**
 * Level and action are padded to 5 and 12 characters so that the columns line up: `INFO ` and
 * `commit      `. A longer action such as `NexiOPI:autoConnect` is kept whole and pushes its
 * message to the right.
 */
function lineOf({ timestamp, level, action, message, details }: TpeLog): string {
  const entry = `[${timestamp.toLocaleString(LOCALE, SECONDS)}] ${level.toUpperCase().padEnd(5)} | ${action.padEnd(12)} | ${message}`;
  return details ? `${entry} | ${details}` : entry;
}

async function blockOf({ name, size, source, path }: NativeLogFile): Promise<string[]> {
  const rule = '─'.repeat(60);
  // A file that can't be read gives its error as content. Without this, one rejection would fail
  // the `Promise.all` of the export and lose the other files too.
  const content = await platform.files.read(path).then(
    (bytes) => new TextDecoder().decode(bytes),
    (error) => `[Erreur de lecture : ${error.message}]`,
  );
  return [rule, `${name} (${formatLogSize(size)}) [${source}]`, rule, content, ''];
}

/** Stores a text where people find it, offers it to other apps, and answers its path. */
async function handOver(kind: 'app' | 'natifs', title: string, lines: readonly string[]): Promise<string> {
  const text = lines.join('\n');
  // `2025-03-14T08:05:07.000Z` becomes `2025-03-14T08-05-07`: colons aren't allowed in file names
  // everywhere, and the cut drops the milliseconds and the Z. The moment is in UTC, unlike the
  // times inside the file.
  const moment = new Date().toISOString().replace(/[:.]/g, '-').slice(0, 19);
  // Saving comes first because sharing needs the path. If sharing then fails, the file stays where
  // it was saved, though the caller gets the error.
  const path = await TpeLogService._saveToDownloads(`logs-tpe-${kind}-${moment}.txt`, text);
  await platform.share({ title, path, ...(platform.os === 'android' ? {} : { message: text }) });
  return path;
}

/** What the register and its payment terminals did, step by step. Writing never fails towards the caller. */
export const TpeLogService = {
  log(level: LogLevel, action: string, message: string, details: unknown = null): void {
    // Opening the database and turning the details into JSON are inside the `try` as well: a
    // closed database or a circular object costs the entry, not the operation that is being
    // logged.
    try {
      const realm = RealmService.getRealm();
      const timestamp = new Date();
      // The random part of the id tells apart entries of the same millisecond. Details that are
      // falsy, such as 0 or an empty text, are stored as null; a string is stored as it is,
      // anything else as JSON.
      const entry = {
        id: `${timestamp.getTime()}-${Math.random().toString(36).slice(2, 11)}`,
        timestamp,
        level,
        source: 'service',
        action,
        message,
        details: details ? (typeof details === 'string' ? details : JSON.stringify(details)) : null,
      };
      realm.write(() => realm.create('TpeLog', entry));
    } catch (error) {
      console.warn('TpeLogService: Erreur écriture log:', (error as Error).message);
    }
  },

  // These three go through `TpeLogService` rather than `this`, so they also work when passed on as
  // bare functions.
  info: (action: string, message: string, details?: unknown) =>
    TpeLogService.log('info', action, message, details),
  warn: (action: string, message: string, details?: unknown) =>
    TpeLogService.log('warn', action, message, details),
  error: (action: string, message: string, details?: unknown) =>
    TpeLogService.log('error', action, message, details),

  /** Newest first; of every day unless both ends of the period are given. */
  getLogs(start?: Date, end?: Date): TpeLog[] {
    return answerOr([], 'TpeLogService: Erreur lecture logs:', () => {
      const logs = RealmService.getReadable().all('TpeLog').sortBy('timestamp');
      // Both ends belong to the period. A single end doesn't limit anything.
      const period = start && end ? logs.where({ timestamp: both(atLeast(start), atMost(end)) }) : logs;
      // Turned round, so that the steps of one millisecond are the newest first too.
      return period.toArray().toReversed();
    });
  },

  /** Answers the path of the file. */
  async exportAppLogs(start?: Date, end?: Date): Promise<string> {
    return logFailure('TpeLogService: Erreur export logs applicatifs:', async () => {
      const logs = TpeLogService.getLogs(start, end);
      // Thrown before anything is saved, so an empty period leaves no file behind.
      if (logs.length === 0) throw new Error('Aucun log à exporter pour cette période.');
      return handOver('app', i18n.t('services.tpeLog.shareAppLogs'), [
        '=== LOGS TPE APPLICATIFS ===',
        `Période : ${day(start, 'début')} - ${day(end, 'fin')}`,
        `Nombre de logs : ${logs.length}`,
        '─'.repeat(60),
        '',
        ...logs.map(lineOf),
      ]);
    });
  },

  /** Puts the log files of the terminal's SDK into one, and answers its path. */
  async exportNativeLogs(): Promise<string> {
    return logFailure('TpeLogService: Erreur export logs natifs:', async () => {
      // The SDK's module may be absent, or present without this function; both end in the same
      // message.
      if (!platform.worldlineTim?.getLogFiles) throw new Error('Module WorldlineTim non disponible.');
      const files = (await platform.worldlineTim.getLogFiles()) ?? [];
      if (files.length === 0) throw new Error('Aucun fichier de log natif trouvé.');
      return handOver('natifs', i18n.t('services.tpeLog.shareNativeLogs'), [
        '=== LOGS TPE NATIFS SDK TIM ===',
        `Date d'export : ${new Date().toLocaleString(LOCALE)}`,
        `Nombre de fichiers : ${files.length}`,
        '═'.repeat(60),
        '',
        ...(await Promise.all(files.map(blockOf))).flat(),
      ]);
    });
  },

  /** Answers how many entries were deleted; none either when that fails. */
  purgeOldLogs(days = 90): number {
    // A purge may come while the database is closed; that counts as nothing deleted and isn't
    // worth a warning.
    if (!RealmService.isReady()) return 0;
    return answerOr(0, 'TpeLogService: Erreur purge:', () => TpeLogService.deleteOldLogs(days));
  },

  /** The same for somebody who waits for it: a failure reaches the caller. */
  deleteOldLogs(days: number): number {
    const limit = new Date();
    // `setDate` carries over into earlier months: 90 days before 14 March 2025 is day -76 of
    // March, which is 14 December 2024, at the same local time of day.
    limit.setDate(limit.getDate() - days);
    const realm = RealmService.getRealm();
    const old = realm
      .all('TpeLog')
      .where({ timestamp: below(limit) })
      .toArray();
    // Without old entries no write transaction is opened. The count comes from the array taken
    // before the deletion.
    if (old.length > 0) realm.write(() => realm.delete(old));
    return old.length;
  },

  async _saveToDownloads(fileName: string, text: string): Promise<string> {
    // On Android the terminal's module saves the file if it can, and its answer is taken as the
    // path. Elsewhere, or without that function, the file goes to the platform's downloads folder,
    // which is created first.
    const module = platform.os === 'android' ? platform.worldlineTim : null;
    if (module?.saveToDownloads) return module.saveToDownloads(fileName, text);
    const { downloads } = platform.files;
    await platform.files.makeFolder(downloads);
    await platform.files.write(`${downloads}/${fileName}`, text);
    return `${downloads}/${fileName}`;
  },

  // Unlike the export, this takes a missing module for an empty list, so a caller can show it
  // without handling an error.
  async getNativeLogFiles(): Promise<readonly NativeLogFile[]> {
    return answerOr([], 'TpeLogService: Erreur récupération fichiers natifs:', async () => {
      return (await platform.worldlineTim?.getLogFiles?.()) ?? [];
    });
  },

  /** Answers how many files of the terminal's SDK were deleted. */
  async clearNativeLogs(): Promise<number> {
    return logFailure('TpeLogService: Erreur suppression logs natifs:', async () => {
      // A missing function is an error here, so that an answer of 0 isn't mistaken for a deletion
      // that was never possible. A module that answers null does count as 0.
      if (!platform.worldlineTim?.clearNativeLogs) {
        throw new Error('Suppression des logs natifs indisponible.');
      }
      return Number((await platform.worldlineTim.clearNativeLogs()) ?? 0);
    });
  },
};
