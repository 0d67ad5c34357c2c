import { exactAmount } from '../../data/money/roundToStep';
import { RealmService } from '../../data/RealmService';
import type { CentreProduction } from '../../data/records';
import { type Dish, kitchenKey, productionKeyOfDish } from '../../tickets/copies/Dish';
import { toldOf } from '../../tickets/copies/followLines';
import { first, leftOf, type OrderCopy, type Portion, setAnew } from '../../tickets/copies/joinCopies';
import type { Announced } from '../../tickets/copies/told';
import { getCentreProduction } from './atEachCentre';
import { groupArticlesByProductionCentre } from './groupArticlesByProductionCentre';
import { makeSlips, type Slip, type Wish } from './makeSlips';
import type { ProductionItem, TicketDeProduction } from './ProductionItem';

/** What one centre is to hear. */
type News = {
  readonly centre: CentreProduction;
  /** By what stands on one line of a slip. */
  readonly fresh: Map<string, Wish>;
  readonly changed: Map<string, Wish>;
  /** Whether it has dishes of the order already. */
  isInformed: boolean;
};

function itemOf(dish: Dish, { courses }: OrderCopy): ProductionItem {
  const { articleId, tauxTva, niveauSuite, commentaire, sousArticles } = dish;
  const article = RealmService.getReadable().find('Article', articleId ?? '');
  return {
    article: { id: articleId ?? '', nom: article?.libelle, sousArticles },
    quantity: 0,
    tauxTva,
    // Nobody calls this course any more: the dish is made at once.
    niveauSuite: courses[niveauSuite]?.value ? 0 : niveauSuite,
    commentaire,
  };
}

function add(wishes: Map<string, Wish>, item: ProductionItem, dish: Dish, portion: Announced): void {
  const line = JSON.stringify([kitchenKey(dish), item.niveauSuite, item.commentaire]);
  const same = wishes.get(line);
  wishes.set(line, {
    ...item,
    quantity: exactAmount((same?.quantity ?? 0) + portion.quantity),
    annonce: [...(same?.annonce ?? []), portion],
  });
}

/** The portion once all centres know of it; as it was when nobody prepares it. */
function announce(portion: Portion, order: OrderCopy, news: Map<string, News>): Portion {
  const left = leftOf(portion);
  const dish = portion.dish?.value;
  if (!dish?.articleId || left <= 0) return portion;
  const { told } = portion;
  const known = toldOf(portion);
  const noteBefore = told?.value.note || null;
  const isChanged = known > 0 && noteBefore !== (dish.commentaire || null);
  const share = { id: portion.id, from: portion.from, key: productionKeyOfDish(dish) ?? '' };
  let isRouted = false;
  for (const [centreId, [item]] of groupArticlesByProductionCentre([itemOf(dish, order)])) {
    const centre = getCentreProduction(centreId);
    if (!centre || !item) continue;
    isRouted = true;
    const own = news.get(centreId) ?? { centre, fresh: new Map(), changed: new Map(), isInformed: false };
    news.set(centreId, own);
    const missing = Math.min(known, told?.value.missing?.[centreId] ?? 0);
    const fresh = exactAmount(left - known + missing);
    if (fresh > 0) add(own.fresh, item, dish, { ...share, quantity: fresh });
    if (known <= missing) continue;
    own.isInformed = true;
    if (isChanged) add(own.changed, item, dish, { ...share, quantity: known - missing, noteBefore });
  }
  if (!isRouted) return portion;
  const value = { quantity: left, note: dish.commentaire };
  const isCorrected = isChanged || Object.keys(told?.value.missing ?? {}).length > 0;
  return { ...portion, told: told ? { value, count: told.count + (isCorrected ? 1 : 0) } : first(value) };
}

/**
 * The slips that tell each centre what it doesn't know of an order yet, and the order as it is known once they are on
 * their way. A note that has changed goes out under a banner of its own.
 */
export function announceDishes(
  order: OrderCopy,
  ticket: TicketDeProduction,
): { readonly order: OrderCopy; readonly slips: Slip[] } {
  const news = new Map<string, News>();
  const portions = order.portions.map((portion) => announce(portion, order, news));
  const note = ticket.commentaire || null;
  const noteBefore = order.toldNote?.value ?? null;
  const isNoteNews = note !== null && note !== noteBefore;
  const slips = [...news.values()].flatMap(({ centre, fresh, changed, isInformed }) => {
    const hasChanges = changed.size > 0 || (isNoteNews && isInformed);
    const options = { banner: 'MODIFICATION', ...(isNoteNews && { noteBefore }) };
    return [
      ...(hasChanges ? makeSlips(centre, [...changed.values()], ticket, options) : []),
      ...(fresh.size > 0 ? makeSlips(centre, [...fresh.values()], ticket) : []),
    ];
  });
  return {
    order: { ...order, portions, ...(news.size > 0 && { toldNote: setAnew(order.toldNote, note) }) },
    slips,
  };
}
