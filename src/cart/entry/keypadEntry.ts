import type { ArticleVendu } from '../ArticleVendu';

/** How many the keypad's text asks for. What has a point or a comma is a price. */
export function quantiteSaisie(texte: string): number {
  return /^[^x]*[.,]/.test(texte) ? 1 : Number.parseInt(texte, 10) || 1;
}

const decimal = (texte = '') => Number.parseFloat(texte.replace(',', '.'));

/** The price that the keypad's text gives an open-price article, alone or as "quantity x price"; null without one. */
export function prixSaisi(
  texte: string,
  { prixType }: Pick<ArticleVendu, 'prixType'>,
): { readonly quantite: number; readonly prix: number } | null {
  const parts = texte.split('x');
  const quantite = parts.length > 1 ? Number.parseInt(parts[0]!, 10) : 1;
  const prix = decimal(parts.length > 1 ? parts[1] : texte);
  if (!(quantite > 0) || Number.isNaN(prix)) return null;
  return { quantite, prix: prixType === 'ouvert_negatif' ? -Math.abs(prix) : prix };
}
