import type { ArticleVendu } from './ArticleVendu';

/** One line of the cart. All amounts hold their VAT. */
export type CartItem = {
  readonly itemId: string;
  readonly article: ArticleVendu;
  readonly quantity: number;
  /** What a hold has frozen: the quantity never falls below it. Always 0, since no screen offers to hold a cart. */
  readonly quantityOnHold: number;
  /** With the options, before any discount. */
  readonly prixUnitaire: number;
  readonly prixUnitaireBase: number;
  /** On the whole line; negative when the article was sold above its price. */
  readonly remise: number;
  readonly total: number;
  /** The line's amount before its discount; lines loaded from a ticket have none. */
  readonly prixOriginal?: number;
  readonly tauxTva: number;
  readonly montantTva: number;
  /** The unit price that was asked for when the line was added. */
  readonly customPrice?: number | null;
  /** The course: 0 goes to the kitchen at once, the others wait to be called. */
  readonly niveauSuite: number;
  readonly commentaire: string | null;
};
