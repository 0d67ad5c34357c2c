import type { ArticleVendu } from '../ArticleVendu';

/** An article on its way from the grid into the cart. */
export type ArticleChoisi = ArticleVendu & {
  /** Without one, the number on the keypad counts. */
  readonly quantity?: number;
};
