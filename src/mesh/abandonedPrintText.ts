import { i18n } from '../i18n/i18n';

type Texte = string | null | undefined;

/** Which table and which ticket a print belonged to. */
function details(table: Texte, numero: Texte): string {
  const { t } = i18n;
  if (table && numero)
    return ` (${t('settings.multiCaisse.printRelay.detailsTableTicket', { table, numero })})`;
  if (table) return ` (${t('settings.multiCaisse.printRelay.detailsTable', { table })})`;
  return numero ? ` (${t('settings.multiCaisse.printRelay.detailsTicket', { numero })})` : '';
}

/** What the operator reads when a print never came out. */
export function abandonedPrintText(
  kind: 'production' | 'other',
  contexte: { readonly table?: Texte; readonly numero?: Texte; readonly imprimante?: Texte },
): string {
  const { table, numero, imprimante } = contexte;
  return i18n.t(
    kind === 'production'
      ? 'settings.multiCaisse.printRelay.expiredProduction'
      : 'settings.multiCaisse.printRelay.expiredAutre',
    { details: details(table, numero), imprimante: imprimante || '?' },
  );
}
