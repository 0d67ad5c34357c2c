import {
  exportAllData,
  exportConfigData,
  exportIncrementalTickets,
  exportTicketSnapshotForSorvak,
} from '../records/exportRecords';
import { getTableNameFromKey } from '../records/IMPORT_ORDER';
import { importData } from '../records/importData';
import { serializeForExport } from '../records/serializeForExport';
import { backupFiles } from './files/backupFiles';
import { exportSettings, importSettings } from './files/backupSettings';
import { backupRestore } from './restore/backupRestore';
import { backupVolumes } from './volumes/backupVolumes';

/** The register's records as documents, for the cloud and the back office, and its backups. */
export const BackupService = {
  serializeForExport,
  exportAllData,
  exportIncrementalTickets,
  exportTicketSnapshotForSorvak,
  exportConfigData,
  getTableNameFromKey,
  importData,
  ...backupFiles,
  ...backupRestore,
  ...backupVolumes,
  exportSettings,
  importSettings,
};
