import { RealmService } from '../../data/RealmService';
import { remembered } from '../../data/remembered';

/** What the cart takes from the catalogue when an article is added. */
export type ArticleDuCatalogue = {
  readonly libelle: string;
  readonly prix: number;
  readonly prixSurPlace: number | null;
  readonly prixEmporte: number | null;
  readonly prixType: string;
  readonly familleId: string | null;
  /** The course of the article, else that of its family. */
  readonly niveauSuiteDefaut: number | null;
};

/** The articles that were asked for since the catalogue last changed. */
const known = remembered(
  ['Article', 'Famille', 'BoutonEcran'],
  () => new Map<string, ArticleDuCatalogue | null>(),
);

function read(id: string): ArticleDuCatalogue | null {
  const realm = RealmService.getReadable();
  const article =
    realm.find('Article', id) ?? realm.find('Article', realm.find('BoutonEcran', id)?.idArticle ?? '');
  if (!article) return null;
  const { libelle, prix, prixSurPlace, prixEmporte, prixType, famille } = article;
  return {
    libelle,
    prix,
    prixSurPlace,
    prixEmporte,
    prixType,
    familleId: famille?.id ?? null,
    niveauSuiteDefaut: article.niveauSuiteDefaut ?? famille?.niveauSuiteDefaut ?? null,
  };
}

/** The article with this id, or of the button with this id; null when there is none or no database yet. */
export function articleDuCatalogue(id: string): ArticleDuCatalogue | null {
  try {
    const articles = known();
    const article = articles.get(id);
    if (article !== undefined) return article;
    const found = read(id);
    articles.set(id, found);
    return found;
  } catch {
    return null;
  }
}
