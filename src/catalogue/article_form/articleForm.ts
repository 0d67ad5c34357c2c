import { readAmount } from '../../data/money/readAmount';
import { overStored } from '../../data/overStored';
import { RealmService } from '../../data/RealmService';
import type { Article } from '../../data/records';
import type { ArticleFormData } from '../ArticleFormData';

export type PrixType = 'unique' | 'ouvert' | 'ouvert_negatif' | 'gratuit' | 'multiple';

/** What the article dialog holds while it is open: texts as typed, and other records by their ids. */
export type ArticleForm = {
  readonly libelle: string;
  readonly familleId: string | null;
  readonly prix: string;
  readonly prixSurPlace: string;
  readonly prixEmporte: string;
  readonly prixType: string;
  readonly typeArticle: string;
  readonly articleParentId: string | null;
  readonly actif: boolean;
  readonly codesBarre: readonly string[];
  readonly libelleProduction: string;
};

const typed = (amount: number | null | undefined) => (amount === null ? '' : String(amount ?? ''));

export function openArticleForm(article: Article | null): ArticleForm {
  return {
    libelle: article?.libelle.toUpperCase() ?? '',
    familleId: article?.famille?.id ?? null,
    prix: typed(article?.prix),
    prixSurPlace: typed(article?.prixSurPlace),
    prixEmporte: typed(article?.prixEmporte),
    prixType: article?.prixType || 'unique',
    typeArticle: article?.typeArticle || 'normal',
    articleParentId: article?.articleParent?.id ?? null,
    actif: article?.actif !== false,
    codesBarre: article?.codesBarre ?? [],
    libelleProduction: article?.libelleProduction ?? '',
  };
}

/** A code that was scanned into the field is none, either. */
const isNoAmount = (price: string) =>
  price.trim() !== '' && (Number.isNaN(readAmount(price)) || /\d{8}/.test(price));

/** What has to be corrected before the article can be stored; null when nothing has. */
export function validateArticleForm(form: ArticleForm, opened: ArticleForm, hasTakeaway: boolean) {
  if (!form.libelle.trim()) return 'ticket.components.articleModal.validationLibelleRequired';
  if (!form.familleId) return 'ticket.components.articleModal.validationFamilleRequired';
  const { prixType, prix, prixSurPlace, prixEmporte } = form;
  const prices = prixType === 'unique' ? [prix] : prixType === 'multiple' ? [prixSurPlace, prixEmporte] : [];
  // A stored one may have more decimals than anybody types.
  const isTyped = (price: string) => !Object.values(opened).includes(price);
  if (prices.some((price) => isTyped(price) && isNoAmount(price)))
    return 'ticket.components.articleModal.validationPrix';
  // Without the takeaway mode the two prices aren't shown.
  const isWithoutPrice = hasTakeaway && prixType === 'multiple' && !prices.some((price) => price.trim());
  return isWithoutPrice ? 'ticket.components.articleModal.validationPrixMultiple' : null;
}

/** The form as the article's writers take it. What nobody changed in it stays as it is by then. */
export function toArticleFormData(
  form: ArticleForm,
  opened: ArticleForm,
  groupesOptions: readonly string[],
): ArticleFormData {
  return {
    ...formDataOf(form, opened, groupesOptions),
    over(article) {
      const now = openArticleForm(article);
      // The groups of a stored article were stored as they were chosen.
      const groupes = article.groupesOptions.map(({ id }) => id);
      // A price was typed for the kind of price that was shown.
      const isPriced = PRICES.some((price) => form[price] !== opened[price]);
      const changed = overStored(form, opened, now);
      return formDataOf(isPriced ? { ...changed, prixType: form.prixType } : changed, now, groupes);
    },
  };
}

const PRICES = ['prix', 'prixSurPlace', 'prixEmporte'] as const;

/** What costs nothing is free; a price that was typed before another kind was chosen doesn't count. */
function formDataOf(
  { familleId, articleParentId, ...form }: ArticleForm,
  opened: ArticleForm,
  groupesOptions: readonly string[],
): ArticleFormData {
  const realm = RealmService.getReadable();
  const isFree = form.prixType === 'unique' && (readAmount(form.prix) || 0) === 0;
  const isWithoutPrice = form.prixType !== 'unique' && form.prixType !== opened.prixType;
  return {
    ...form,
    libelle: form.libelle.trim().toUpperCase(),
    famille: familleId === null ? null : realm.find('Famille', familleId),
    articleParent: articleParentId === null ? null : realm.find('Article', articleParentId),
    prixType: isFree ? 'gratuit' : form.prixType,
    prix: isFree || isWithoutPrice ? '0' : form.prix,
    groupesOptions,
  };
}
