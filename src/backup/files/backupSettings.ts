/*
 * Carries a short list of device settings into a backup and back. Both directions go through the
 * same key list, so a restored file can't write any other key.
 */
import { platform } from '../../platform/platform';

const BACKUP_SETTINGS_KEYS = [
  '@quillora_auto_backup_enabled',
  '@quillora_auto_backup_interval',
  '@quillora_backup_type',
  '@quillora_articles_sort_mode',
];

/** The few settings of the device that a backup carries. */
export async function exportSettings(): Promise<Record<string, string>> {
  const values = await platform.keyValue.getMany(BACKUP_SETTINGS_KEYS);
  // A key with no value is left out, so restoring this backup leaves the device's own value alone.
  return Object.fromEntries(
    Object.entries(values).filter((entry): entry is [string, string] => Boolean(entry[1])),
  );
}

/** Answers how many were stored. */
export async function importSettings(settings: unknown): Promise<number> {
  const given = typeof settings === 'object' && settings !== null ? Object.entries(settings) : [];
  const known = given.filter(
    ([key, value]) => BACKUP_SETTINGS_KEYS.includes(key) && typeof value === 'string',
  );
  if (known.length === 0) return 0;
  try {
    await platform.keyValue.setMany(Object.fromEntries(known));
    return known.length;
  } catch (error) {
    // The records are already replaced by now, so a failure counts as 0 settings instead of
    // failing the restore.
    console.error('Erreur lors de la restauration des paramètres:', error);
    return 0;
  }
}
