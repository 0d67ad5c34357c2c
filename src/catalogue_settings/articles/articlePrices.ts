/*
 * Turns the kind of price and its amounts into translated text, which `ListedArticleRow` lays out
 * without knowing the kinds.
 */
import { formatMontant } from '../../data/money/formatMontant';
import type { i18n } from '../../i18n/i18n';
import type { ListedArticle } from './articleList';

type Priced = Pick<ListedArticle, 'prixType' | 'prix' | 'prixSurPlace' | 'prixEmporte'>;

/** What the list says of an article's price: the kind, and each amount in a line of its own. */
export function articlePrices(
  { prixType, prix, prixSurPlace, prixEmporte }: Priced,
  t: typeof i18n.t,
): { readonly caption?: string; readonly lines: readonly string[] } {
  const none = t('ticket.components.articleItem.na');
  // Zero is treated like null: both show the "na" text instead of an amount.
  const amount = (value: number | null) => (value ? formatMontant(value) : none);
  // An empty kind counts as "unique".
  switch (prixType || 'unique') {
    case 'unique':
      return { caption: t('ticket.components.articleItem.prixUnique'), lines: [amount(prix)] };
    // Always two lines, even if one price is missing: that line keeps its label and ends in the
    // "na" text.
    case 'multiple':
      return {
        caption: t('ticket.components.articleItem.prixMultiple'),
        lines: [
          `${t('ticket.components.articleItem.surPlace')} ${amount(prixSurPlace)}`,
          `${t('ticket.components.articleItem.emporte')} ${amount(prixEmporte)}`,
        ],
      };
    case 'ouvert':
      return { lines: [t('ticket.components.articleItem.prixOuvert')] };
    case 'ouvert_negatif':
      return { lines: [t('ticket.components.articleItem.prixOuvertNegatif')] };
    case 'gratuit':
      return { lines: [t('ticket.components.articleItem.gratuit')] };
    // An unknown kind gets no caption and a single "na" line, so the row can still be drawn.
    default:
      return { lines: [none] };
  }
}
