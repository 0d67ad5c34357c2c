/*
 * Turns the counts of one exchange into translated sentences joined by spaces, what concerns the
 * catalogue first and what concerns the sales last.
 */
import { i18n } from '../../i18n/i18n';
import type { SalesPushed } from '../sales/SorvakSaleSyncService';
import type { CatalogueExchange } from './exchangeCatalogue';

/** What a sync has sent and brought, in a few sentences. */
export function successText({ taken, pull }: CatalogueExchange, { sent, failed }: SalesPushed): string {
  const texts: string[] = [];
  if (taken.articles > 0)
    texts.push(i18n.t('modals.sorvakSync.success.articlesSent', { count: taken.articles }));
  else if (taken.others > 0) texts.push(i18n.t('modals.sorvakSync.success.changesSent'));
  if (taken.refused > 0) texts.push(i18n.t('modals.sorvakSync.success.refused', { count: taken.refused }));
  if (pull.hasChanged) texts.push(i18n.t('modals.sorvakSync.success.changesApplied'));
  // Asked before the sales are looked at: with nothing exchanged but 3 sales sent, the text says
  // upToDate and then salesSent with count 3.
  if (texts.length === 0) texts.push(i18n.t('modals.sorvakSync.success.upToDate'));
  if (failed > 0) texts.push(i18n.t('modals.sorvakSync.success.salesFailed'));
  else if (sent > 0) texts.push(i18n.t('modals.sorvakSync.success.salesSent', { count: sent }));
  return texts.join(' ');
}
