/*
 * Stores the file's articles, each linked to a family and a VAT record. VAT and families are
 * written first, because the articles look both up in the maps that those steps return.
 */
import { cleanBarcodes } from '../../catalogue/cleanBarcodes';
import { RealmService } from '../../data/RealmService';
import type { Article } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import type { ConfigurationFile } from './ConfigurationFile';
import { writeFamilles } from './writeFamilles';
import { writeTva } from './writeTva';

/**
 * Adds the articles of the file with their families and VAT; the answer is in the file's order. Runs inside the
 * caller's write transaction.
 */
export function writeArticles(realm: ObjectStore, file: ConfigurationFile): Article[] {
  const tva = writeTva(realm, file);
  const familles = writeFamilles(realm, file);
  const now = new Date();
  // Missing values get defaults here: an empty code becomes the id as text, so id 12 gives "12",
  // and an article is active unless the file says false. An unknown VAT name falls back to taux1.
  return (file.articles ?? []).map((article) =>
    realm.create('Article', {
      id: RealmService.generateUUID(),
      libelle: article.libelle,
      code: article.code || String(article.id),
      prix: article.prix,
      prixSurPlace: article.prixSurPlace,
      prixEmporte: article.prixEmporte,
      prixType: article.prixType || 'unique',
      typeArticle: article.typeArticle || 'normal',
      famille: familles.get(article.famille?.trim() ?? ''),
      tva: tva.get(article.tva ?? '') ?? tva.get('taux1'),
      actif: article.actif !== false,
      stock: article.stock,
      image: article.image || null,
      codesBarre: cleanBarcodes(article.codesBarre ?? []),
      dateCreation: article.dateCreation ? new Date(article.dateCreation) : now,
    }),
  );
}
