/** An option chosen with an article. */
export type OptionChoisie = {
  readonly articleId?: string | null;
  readonly familleId?: string | null;
  readonly libelle?: string;
  /** For each unit of the line; 1 when absent. */
  readonly quantite?: number | null;
  readonly prixUnitaire?: number | null;
  readonly ordre?: number | null;
  /** In percent; the line's own rate when absent. */
  readonly tauxTva?: number | null;
};
