/*
 * English texts for making and restoring backups, for the automatic and cloud backups, and for
 * errors while fetching a program update. They form one flat object: a dotted string is a whole
 * key, not a path into nested objects. The type is derived from the French object of the same
 * name, so keys are set there first. The import is type-only and brings no French text into the
 * running code.
 */
import type { backups as fr } from '../fr/backups';
import type { Translation } from '../TextKey';

/**
 * Names in double braces are placeholders and must be spelled as in the French text. The
 * otherRecords pair differs by count: 1 reads “1 other record”, 5 reads “5 other records”. In
 * replaces.message the blank line keeps the question apart from the printer names.
 */
export const backups: Translation<typeof fr> = {
  'services.backup.noRoom': "Not enough room on the register's disk: some must be left for its sales.",
  'services.backup.volumeFull': 'There is not enough room left on the chosen drive.',
  'services.backup.broken': 'The backup file is incomplete or damaged.',
  'services.backup.unchanged':
    "The connection to the register's program was lost. The register's data has not changed.",
  'services.backup.restored': 'Backup of {{date}} restored.',
  'services.backup.invalid': 'Invalid backup data',
  'services.backup.otherRecords_one': '{{count}} other record',
  'services.backup.otherRecords_other': '{{count}} other records',
  'services.backup.missing': 'Some data is missing, because it could not be restored: {{missing}}.',
  'services.backup.moneyInCart':
    'The current order holds a payment. Complete the sale before you restore a backup.',
  'services.backup.restoring': 'Restoring the backup… This may take ten minutes.',
  'services.backup.replaces.title': 'Printers',
  'services.backup.replaces.message':
    'These printers belong to another register: {{printers}}.\n\nDoes this register take its place? Answer no if the other one is still in use.',
  'services.backup.replaces.yes': 'Yes, it does',
  'services.backup.replaces.no': "No, it doesn't",
  'services.autoBackup.failed': 'The automatic backup failed: {{error}}',
  'services.autoBackup.noPassword':
    'Nothing is backed up to the cloud any more: its password is missing. Enter it under Settings › System › Backup settings.',
  'services.backupSync.noAddress': "The address of the cloud backup isn't set. Call support.",
  'services.backupSync.unsafeAddress': 'The address of the cloud backup must begin with “https:”.',
  'updateModal.errors.noAddress': "The address of the updates isn't set.",
  'updateModal.errors.unsafeAddress': 'The address of the updates must begin with “https:”.',
  'updateModal.errors.wrongDigest': "The downloaded file isn't the expected one. Nothing was installed.",
};
