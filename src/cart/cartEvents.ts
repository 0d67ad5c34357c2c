import { Emitter } from '../platform/Emitter';
import type { ArticleVendu } from './ArticleVendu';

type CartEvents = {
  /** Units of an article went into the cart, or a line has this many now. */
  article: { readonly article: ArticleVendu; readonly quantity: number };
  /** A line went away or got cheaper: what counts now is the total. */
  total: undefined;
  cleared: undefined;
};

/** Single steps of a sale, for whoever shows them elsewhere. The cart itself is in `ticketStore`. */
export const cartEvents = new Emitter<CartEvents>();
