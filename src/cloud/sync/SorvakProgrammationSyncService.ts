import { RealmService } from '../../data/RealmService';
import { atLeast } from '../../data/store/conditions';
import { messageOf } from '../../platform/messageOf';
import { inCatalogueQueue } from '../catalogueQueue';
import { SorvakRemoteConfigService } from '../profile/SorvakRemoteConfigService';
import { type SalesPushed, SorvakSaleSyncService } from '../sales/SorvakSaleSyncService';
import { syncRest } from '../syncRest';
import { type CatalogueExchange, exchangeCatalogue, type SyncOptions } from './exchangeCatalogue';
import type { ReportProgress } from './SyncProgressReport';

export type ProgrammationSyncResult = CatalogueExchange & {
  /** Those that the back office lacked: they go on when all else is done, and nobody has to wait for them. */
  readonly sorvakSales: Promise<SalesPushed>;
};

export const SorvakProgrammationSyncService = {
  /** Makes the register's catalogue and the back office's the same, and sets the register up as wanted there. */
  async syncProgrammation({
    onProgress = () => {},
    ...options
  }: SyncOptions & { readonly onProgress?: ReportProgress } = {}): Promise<ProgrammationSyncResult> {
    const start = new Date();
    const exchanged = await inCatalogueQueue(() => syncRest.after(exchangeCatalogue(options, onProgress)));
    onProgress('finalize', 0.92);
    await SorvakRemoteConfigService.applyAssignedRemoteConfigReplaceAll().catch((error) =>
      console.warn('[ProgrammationSync] remote-config:', error),
    );
    const sorvakSales = sendSales(start, onProgress);
    sorvakSales.catch((error) => console.warn('[ProgrammationSync] ventes:', messageOf(error)));
    return { ...exchanged, sorvakSales };
  },
};

/** Tells of all that went out since the start: the line to the back office may have sent them meanwhile. */
async function sendSales(start: Date, report: ReportProgress): Promise<SalesPushed> {
  report('sorvak_sales', 0.93);
  const sales = await SorvakSaleSyncService.pushUnsentTicketsAfterManualSync({
    onProgress: (done, total) => report('sorvak_sales', total > 0 ? 0.93 + (done / total) * 0.05 : 0.95),
  });
  report('finalize', 0.99);
  const sentSince = RealmService.getReadable()
    .all('Ticket')
    .where({ sorvakSalePushedAt: atLeast(start) })
    .count();
  return { ...sales, sent: Math.max(sales.sent, sentSince) };
}
