import { readAmount } from '../data/money/readAmount';
import type { ArticleFormData } from './ArticleFormData';

type Typed = string | number | null | undefined;

const amount = (typed: Typed) => (typeof typed === 'number' ? typed : readAmount(typed ?? ''));

/** An amount that may be missing; "0" is one, the number 0 isn't. */
function optionalAmount(typed: Typed): number | null {
  const read = typed ? amount(typed) : Number.NaN;
  return Number.isNaN(read) ? null : read;
}

/** The fields of a new article as its form gives them, but for the barcodes; the option groups as ids. */
export function normalizeArticleFormData(form: ArticleFormData) {
  return {
    libelle: form.libelle,
    code: form.code || null,
    prix: amount(form.prix) || 0,
    prixSurPlace: optionalAmount(form.prixSurPlace),
    prixEmporte: optionalAmount(form.prixEmporte),
    prixType: form.prixType || 'unique',
    typeArticle: form.typeArticle || 'normal',
    articleParent: form.articleParent ?? null,
    famille: form.famille ?? null,
    sousFamille: form.sousFamille ?? null,
    actif: form.actif !== false,
    stock: form.stock || null,
    image: form.image || null,
    libelleProduction: form.libelleProduction?.trim() || null,
    groupesOptions: form.groupesOptions ?? [],
  };
}
