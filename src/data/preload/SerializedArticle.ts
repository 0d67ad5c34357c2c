import type { Article, Famille, GroupeOptions, SousFamille, TVA } from '../records';
import type { SerializedGroupeOptions } from './SerializedGroupeOptions';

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
