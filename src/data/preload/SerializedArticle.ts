import type { Article, Famille, GroupeOptions, SousFamille, TVA } from '../records';

type Option = Pick<
  Article,
  'id' | 'libelle' | 'prix' | 'prixSurPlace' | 'prixEmporte' | 'prixType' | 'typeArticle' | 'actif'
> & {
  /** The same as `libelle`. */
  readonly nom: string;
  readonly familleId: string | null;
};

/** A plain copy of an option group and its options. */
export type SerializedGroupeOptions = Readonly<
  Pick<GroupeOptions, 'id' | 'libelle' | 'choixMin' | 'choixMax' | 'forcerPrix' | 'prixForce' | 'actif'>
> & { readonly sousArticles: readonly Readonly<Option>[] };

type Named<R extends { id: string; libelle: string }> = Readonly<Pick<R, 'id' | 'libelle'>>;

/** A plain copy of an article, which stays readable whatever becomes of the record. */
export type SerializedArticle = Readonly<
  Pick<
    Article,
    | 'id'
    | 'libelle'
    | 'code'
    | 'prix'
    | 'prixSurPlace'
    | 'prixEmporte'
    | 'prixType'
    | 'typeArticle'
    | 'actif'
    | 'stock'
    | 'image'
    | 'dateCreation'
    | 'dateModification'
  >
> & {
  /** The same as `libelle`. */
  readonly nom: string;
  readonly famille: Named<Famille> | null;
  readonly sousFamille: Named<SousFamille> | null;
  readonly tva: Readonly<Pick<TVA, 'id' | 'libelle' | 'taux' | 'dateDeb' | 'dateFin'>> | null;
  /** The group that this option belongs to. */
  readonly groupeOptions: Named<GroupeOptions> | null;
  readonly codesBarre: readonly string[];
  readonly articleParentId: string | null;
  /** The groups that are offered with this article. */
  readonly groupesOptions: readonly SerializedGroupeOptions[];
};
