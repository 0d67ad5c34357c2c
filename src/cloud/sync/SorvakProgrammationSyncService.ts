import { inCatalogueQueue } from '../catalogueQueue';
import { SorvakRemoteConfigService } from '../profile/SorvakRemoteConfigService';
import { type SalesPushed, SorvakSaleSyncService } from '../sales/SorvakSaleSyncService';
import { type CatalogueExchange, exchangeCatalogue, type SyncOptions } from './exchangeCatalogue';
import type { ReportProgress } from './SyncProgressReport';

export type ProgrammationSyncResult = CatalogueExchange & { readonly sorvakSales: SalesPushed };

/** Keeps the catalogue of the register and that of the back office the same. */
export const SorvakProgrammationSyncService = {
  async syncProgrammation({
    onProgress = () => {},
    ...options
  }: SyncOptions & { readonly onProgress?: ReportProgress } = {}): Promise<ProgrammationSyncResult> {
    const exchanged = await inCatalogueQueue(() => exchangeCatalogue(options, onProgress));
    return { ...exchanged, sorvakSales: await followUp(onProgress) };
  },
};

/** What comes along with every sync: the register's profile, and the sales that the back office lacks. */
export async function followUp(report: ReportProgress): Promise<SalesPushed> {
  report('finalize', 0.92);
  await SorvakRemoteConfigService.applyAssignedRemoteConfigReplaceAll().catch((error) =>
    console.warn('[ProgrammationSync] remote-config:', error),
  );
  report('finalize', 0.93);
  const sales = await SorvakSaleSyncService.pushUnsentTicketsAfterManualSync({
    onProgress: (done, total) => report('sorvak_sales', total > 0 ? 0.93 + (done / total) * 0.05 : 0.95),
  });
  report('finalize', 0.99);
  return sales;
}
