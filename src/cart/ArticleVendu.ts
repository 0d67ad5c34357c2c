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

type OptionOfferte = {
  readonly id: string;
  readonly libelle?: string;
  readonly nom?: string;
  readonly prix?: number;
  readonly prixType?: string;
  readonly typeArticle?: string;
  readonly actif?: boolean;
};

type GroupeOffert = {
  readonly id: string;
  readonly libelle?: string;
  readonly choixMin?: number;
  readonly choixMax?: number;
  readonly forcerPrix?: boolean;
  readonly prixForce?: number | null;
  readonly actif?: boolean;
  readonly sousArticles?: readonly OptionOfferte[] | null;
};

/** What the cart reads of an article: a stored record, a button's copy of it and a line's copy all serve. */
export type ArticleVendu = {
  readonly id: string;
  readonly libelle?: string;
  readonly nom?: string;
  readonly prix?: number | null;
  readonly prixType?: string;
  readonly couleur?: string;
  readonly typeArticle?: string;
  readonly actif?: boolean;
  readonly famille?: { readonly id: string; readonly niveauSuiteDefaut?: number | null } | null;
  readonly niveauSuiteDefaut?: number | null;
  readonly groupesOptions?: readonly GroupeOffert[] | null;
  readonly selectedOptions?: unknown;
  readonly optionsMode?: unknown;
  readonly originalQuantity?: number;
  readonly itemIndex?: number;
  /** Travels with a line that was loaded from a ticket. */
  readonly tva?: unknown;
  /** The chosen options. */
  readonly sousArticles?: readonly OptionChoisie[] | null;
};
