/*
 * Copies from each article record the few plain values that the list needs, so sorting, filtering
 * and drawing work without the records themselves.
 */
import { remembered } from '../../data/remembered';
import { STAND_IN } from '../../data/standIns';
import { isNot } from '../../data/store/conditions';

export type ListedArticle = {
  readonly id: string;
  readonly libelle: string;
  /**
   * Null without a family. The name isn't copied; `ArticleList` finds it by this id.
   */
  readonly familleId: string | null;
  readonly codesBarre: readonly string[];
  readonly prixType: string;
  readonly prix: number;
  /**
   * Used, like `prixEmporte`, when `prixType` is "multiple"; the other kinds ignore both.
   */
  readonly prixSurPlace: number | null;
  readonly prixEmporte: number | null;
  readonly actif: boolean;
};

/** Every article by name, options and inactive ones too, but for those that are only known by what others sold. */
export const articleList = remembered(['Article'], (realm): readonly ListedArticle[] =>
  Array.from(
    realm
      .all('Article')
      .where({ typeArticle: isNot(STAND_IN.Article.typeArticle) })
      .sortBy('libelle'),
    (article) => ({
      id: article.id,
      libelle: article.libelle,
      familleId: article.famille?.id ?? null,
      codesBarre: article.codesBarre,
      prixType: article.prixType,
      prix: article.prix,
      prixSurPlace: article.prixSurPlace,
      prixEmporte: article.prixEmporte,
      actif: article.actif,
    }),
  ),
);
