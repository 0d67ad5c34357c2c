import { i18n } from '../../i18n/i18n';

/** What somebody has to go and tell the kitchen, since no slip does; nothing when there is nothing. */
export function direEnCuisine(what: readonly string[], table: string | null): string | null {
  if (what.length === 0) return null;
  const where = table ? ` (${i18n.t('settings.multiCaisse.printRelay.detailsTable', { table })})` : '';
  return i18n.t('ticket.components.suites.tellKitchen', { plats: what.join(', ') }) + where;
}
