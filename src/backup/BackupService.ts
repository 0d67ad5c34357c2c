import {
  exportAllData,
  exportConfigData,
  exportIncrementalTickets,
  exportTicketSnapshotForSorvak,
} from './records/exportRecords';
import { serializeForExport } from './records/serializeForExport';

/** The register's records as documents: for backups, the cloud and the back office. */
export const BackupService = {
  serializeForExport,
  exportAllData,
  exportIncrementalTickets,
  exportTicketSnapshotForSorvak,
  exportConfigData,
};
