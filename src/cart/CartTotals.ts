/** A discount on the whole cart, after those of its lines. */
export type RemiseGlobale = {
  /** "pourcentage" or "montant"; any other takes nothing off. */
  readonly type: string;
  readonly valeur: number;
  readonly libelle: string;
};

/** What the cart's lines and its discount add up to. */
export type CartTotals = {
  readonly subtotal: number;
  readonly tax: number;
  readonly total: number;
  readonly montantRemise: number;
  readonly hasReductions: boolean;
  readonly totauxParTva: ReadonlyMap<number, { readonly montant: number; readonly taxe: number }>;
  /** The letters that tell the rates apart; none on a ticket with a single rate. */
  readonly tauxTvaMapping: ReadonlyMap<number, string>;
  readonly isTicketMixte: boolean;
};
