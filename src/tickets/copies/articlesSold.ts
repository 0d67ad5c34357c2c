import { isStandIn, STAND_IN } from '../../data/standIns';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { i18n } from '../../i18n/i18n';
import { isObject } from '../../platform/isObject';
import type { TicketSyncPayload } from '../toSyncPayload';
import type { OrderCopy } from './joinCopies';
import { storePreparation } from './preparation';
import { textIn } from './textIn';

/** What registers tell each other of an article beside its id. */
type Named = { readonly libelle: string; readonly famille: string | null; readonly familleId: string | null };

type Sold = {
  readonly articleId: string | null;
  readonly prixUnitaire?: number;
  readonly tvaId?: string | null;
};

const soldIn = (lignes: readonly Sold[] = [], order?: OrderCopy): Sold[] => [
  ...lignes,
  ...(order?.portions ?? []).flatMap(({ dish }) => (dish ? [dish.value] : [])),
];

/** The name and category of what a ticket and its order hold, by the articles' ids. */
export function articlesSold(
  realm: ObjectStore,
  lignes: readonly Sold[],
  order?: OrderCopy,
): Readonly<Record<string, Named>> {
  const ids = new Set(soldIn(lignes, order).map(({ articleId }) => articleId ?? ''));
  return Object.fromEntries(
    [...ids].flatMap((id) => {
      const article = realm.find('Article', id);
      if (!article) return [];
      const { libelle, famille } = article;
      return [[id, { libelle, famille: famille?.libelle ?? null, familleId: famille?.id ?? null }] as const];
    }),
  );
}

function readNamed(suivi: unknown, id: string) {
  const articles = isObject(suivi) && isObject(suivi.articles) ? suivi.articles : {};
  const told = Object.hasOwn(articles, id) ? articles[id] : null;
  if (!isObject(told)) return { libelle: undefined };
  return { libelle: textIn(told.libelle), famille: textIn(told.famille), familleId: textIn(told.familleId) };
}

/**
 * Makes sure that what a ticket holds is there before it is stored, inside the caller's write transaction: a dish without
 * its article would be gone from the table, and its money with it.
 */
export function storeArticlesSold(
  realm: ObjectStore,
  { lignes, suivi }: Partial<TicketSyncPayload>,
  order?: OrderCopy,
): void {
  for (const { articleId: id, prixUnitaire, tvaId } of soldIn(lignes, order)) {
    const known = id ? realm.find('Article', id) : null;
    if (!id || (known && !isStandIn('Article', known))) continue;
    const { libelle, famille, familleId } = readNamed(suivi, id);
    if (known && (!libelle || known.libelle === libelle)) continue;
    const own = realm.find('Famille', familleId ?? '');
    realm.createOrUpdate('Article', {
      id,
      libelle: libelle ?? i18n.t('ticket.articleInconnu'),
      famille: own ?? (famille ? realm.all('Famille').where({ libelle: famille }).first() : null),
      tva: realm.find('TVA', tvaId ?? ''),
      prix: prixUnitaire ?? 0,
      prixType: 'unique',
      ...STAND_IN.Article,
      actif: false,
      dateCreation: known?.dateCreation ?? new Date(),
    });
  }
  if (isObject(suivi)) storePreparation(realm, suivi.preparation);
}
