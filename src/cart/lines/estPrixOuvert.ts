import type { ArticleVendu } from '../ArticleVendu';

/** The article's price is typed at each sale. */
export function estPrixOuvert({ prixType }: Pick<ArticleVendu, 'prixType'>): boolean {
  return prixType === 'ouvert' || prixType === 'ouvert_negatif';
}
