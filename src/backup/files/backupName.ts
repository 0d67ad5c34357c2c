const PREFIX = 'quillora-backup-';
const NAME = /^quillora-backup-(\d{4}-\d\d-\d\d)_(\d\d)-(\d\d)-(\d\d)-(\d{3})Z\.json$/;

/** Backups are named after the moment at which they were made. */
export const backupName = (date: Date): string =>
  `${PREFIX}${date.toISOString().replace('T', '_').replace(/[:.]/g, '-')}.json`;

export const isBackupName = (name: string): boolean => name.startsWith(PREFIX) && name.endsWith('.json');

/** When the backup of this name was made; one that doesn't tell counts as the oldest. */
export function timeOfBackup(name: string): number {
  const [, day, ...time] = NAME.exec(name) ?? [];
  const [hour, minute, second, millisecond] = time;
  return day ? Date.parse(`${day}T${hour}:${minute}:${second}.${millisecond}Z`) || 0 : 0;
}
