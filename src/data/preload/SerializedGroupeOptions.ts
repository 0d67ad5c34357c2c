import type { Article, GroupeOptions } from '../records';

type Option = Pick<Article, 'id' | 'libelle' | 'prix' | 'prixType' | 'typeArticle' | 'actif'> & {
  /** The same as `libelle`. */
  readonly nom: string;
  readonly familleId: string | null;
};

/** A plain copy of an option group and its options. */
export type SerializedGroupeOptions = Readonly<
  Pick<GroupeOptions, 'id' | 'libelle' | 'choixMin' | 'choixMax' | 'forcerPrix' | 'prixForce' | 'actif'>
> & { readonly sousArticles: readonly Readonly<Option>[] };
