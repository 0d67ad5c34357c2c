import type { Article, Famille, SousFamille } from '../data/records';

/** An article as a form hands it over. A key that is missing leaves what is stored; an empty value clears it. */
export type ArticleFormData = {
  readonly libelle: string;
  readonly famille?: Famille | null;
  /** Amounts come as typed, or as numbers. */
  readonly prix?: string | number | null;
  readonly prixSurPlace?: string | number | null;
  readonly prixEmporte?: string | number | null;
  /** "unique", "multiple", "ouvert", "ouvert_negatif" or "gratuit". */
  readonly prixType?: string;
  /** "normal", or "sous_article" for an option. */
  readonly typeArticle?: string;
  readonly articleParent?: Article | null;
  readonly actif?: boolean;
  readonly codesBarre?: readonly string[];
  readonly libelleProduction?: string | null;
  /** The ids of the option groups that it offers, in their order. */
  readonly groupesOptions?: readonly string[];
  readonly code?: string | null;
  readonly sousFamille?: SousFamille | null;
  readonly stock?: number | null;
  readonly image?: string | null;
  /**
   * The same changes over the article as it stands when their turn comes: since the dialog was opened a sync may have
   * brought others.
   */
  readonly over?: (article: Article) => ArticleFormData;
};
