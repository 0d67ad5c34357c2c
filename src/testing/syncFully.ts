import type { SyncOptions } from '../cloud/sync/exchangeCatalogue';
import { SorvakProgrammationSyncService } from '../cloud/sync/SorvakProgrammationSyncService';

/** Exchanges the catalogue with the back office, and waits for the sales that follow. */
export async function syncFully(options: SyncOptions = {}): Promise<void> {
  const { sorvakSales } = await SorvakProgrammationSyncService.syncProgrammation(options);
  await sorvakSales;
}
