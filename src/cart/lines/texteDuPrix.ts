import { formatMontant } from '../../data/money/formatMontant';
import type { i18n } from '../../i18n/i18n';

/** What tiles and lists say an article costs. */
export function texteDuPrix(prix: number | undefined, prixType: string, t: typeof i18n.t): string {
  if (prixType === 'ouvert') return t('topBar.search.freePrice');
  if (prixType === 'ouvert_negatif') return t('topBar.search.negativeAmount');
  return formatMontant(prix);
}
