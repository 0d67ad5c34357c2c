import type { Article, GroupeOptions } from '../data/records';
import { holds } from '../data/store/conditions';
import type { ObjectStore } from '../data/store/ObjectStore';
import type { ArticleFormData } from './ArticleFormData';
import { cleanBarcodes } from './cleanBarcodes';
import { findArticle } from './findRecord';
import { newCatalogueId } from './newCatalogueId';
import { normalizeArticleFormData } from './normalizeArticleFormData';
import { withOnce, without } from './recordLists';

/** Creates an article with its option groups and barcodes, inside the caller's write transaction. */
export function storeNewArticle(realm: ObjectStore, form: ArticleFormData): Article {
  const { groupesOptions, ...fields } = normalizeArticleFormData(form);
  const article = realm.create('Article', {
    ...fields,
    id: newCatalogueId('article'),
    dateCreation: new Date(),
  });
  offerGroups(realm, article, groupesOptions);
  applyCodesBarre(realm, article, form.codesBarre ?? []);
  return article;
}

/**
 * Writes what the form carries, inside the caller's write transaction; only the kind of price is "unique" when it is
 * missing. All the article's buttons take its name.
 */
export function storeArticle(realm: ObjectStore, id: string, typed: ArticleFormData): Article {
  const article = findArticle(realm, id);
  const form = typed.over?.(article) ?? typed;
  const { groupesOptions, ...fields } = normalizeArticleFormData({ ...form, code: form.code?.trim() });
  const given = Object.entries(fields).filter(([name]) => name in form || name === 'prixType');
  const dateModification = new Date();
  realm.createOrUpdate('Article', { id, ...Object.fromEntries(given), dateModification });
  if (form.groupesOptions) offerGroups(realm, article, groupesOptions);

  const libelleBouton = fields.libelle?.toUpperCase();
  if (libelleBouton) {
    for (const bouton of realm.all('BoutonEcran').where({ idArticle: id })) {
      realm.createOrUpdate('BoutonEcran', { id: bouton.id, libelleBouton, dateModification });
    }
  }
  if (form.codesBarre) applyCodesBarre(realm, article, form.codesBarre);
  return article;
}

/** Both sides know of the link: the article keeps the order, and the sale screen asks the groups. */
function offerGroups(realm: ObjectStore, article: Article, ids: readonly string[]): void {
  const before = article.groupesOptions;
  const groupes = ids.map((id) => realm.find('GroupeOptions', id)).filter((groupe) => groupe !== null);
  article.groupesOptions = groupes;
  const isOffered = ({ id }: GroupeOptions) => groupes.some((groupe) => groupe.id === id);
  for (const groupe of groupes) groupe.articles = withOnce(groupe.articles, article);
  for (const groupe of before) if (!isOffered(groupe)) groupe.articles = without(groupe.articles, article);
}

/** A barcode belongs to one article at most: this one takes its codes away from the others. */
function applyCodesBarre(realm: ObjectStore, article: Article, written: readonly string[]): void {
  const codes = cleanBarcodes(written);
  article.codesBarre = codes;
  for (const code of codes) {
    for (const other of realm.all('Article').where({ codesBarre: holds(code) })) {
      if (other.id !== article.id) other.codesBarre = other.codesBarre.filter((held) => held !== code);
    }
  }
}
