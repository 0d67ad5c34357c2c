import {
  exportAllData,
  exportConfigData,
  exportIncrementalTickets,
  exportTicketSnapshotForSorvak,
} from './records/exportRecords';
import { getTableNameFromKey } from './records/IMPORT_ORDER';
import { importData } from './records/importData';
import { serializeForExport } from './records/serializeForExport';

/** The register's records as documents: for backups, the cloud and the back office. */
export const BackupService = {
  serializeForExport,
  exportAllData,
  exportIncrementalTickets,
  exportTicketSnapshotForSorvak,
  exportConfigData,
  getTableNameFromKey,
  importData,
};
