import { i18n } from '../../i18n/i18n';
import type { ProgrammationSyncResult } from './SorvakProgrammationSyncService';

/** What a sync has brought, in one or two sentences. */
export function successText({
  pull,
  sorvakSales,
}: Pick<ProgrammationSyncResult, 'pull' | 'sorvakSales'>): string {
  const catalogue = i18n.t(`modals.sorvakSync.success.${pull.hasChanged ? 'changesApplied' : 'upToDate'}`);
  const { sent, total, failed } = sorvakSales;
  if (total === 0) return catalogue;
  const sales =
    failed > 0
      ? i18n.t('modals.sorvakSync.success.salesFailed')
      : i18n.t('modals.sorvakSync.success.salesSent', { count: sent });
  return `${catalogue} ${sales}`;
}
