import { exactAmount } from '../../data/money/roundToStep';
import { RealmService } from '../../data/RealmService';
import { type Dish, kitchenKey, productionKeyOfDish } from '../../tickets/copies/Dish';
import {
  type Course,
  first,
  leftOf,
  type OrderCopy,
  type Portion,
  setAnew,
  toldOf,
} from '../../tickets/copies/joinCopies';
import { awaitsCall, courseOf, waitingDishes } from '../../tickets/copies/knownCourses';
import type { Station } from '../../tickets/copies/preparation';
import { type Announced, onPaper } from '../../tickets/copies/told';
import { getCentreProduction } from './atEachStation';
import { groupArticlesByProductionCentre, stationsOf } from './groupArticlesByProductionCentre';
import { makeSlips, type Slip } from './makeSlips';
import type { ProductionItem, TicketDeProduction, Wish } from './ProductionItem';
import { shareOf } from './shareOf';

/** What one station is to hear. */
type News = {
  readonly station: Station;
  /** By what stands on one line of a slip. */
  readonly fresh: Map<string, Wish>;
  readonly changed: Map<string, Wish>;
  /** Whether it has dishes of the order already. */
  isInformed: boolean;
};

/** As a slip names it, in this course, for those who have it on paper if anybody has. */
export function itemOfDish(
  dish: Dish,
  niveauSuite: number,
  centres?: ProductionItem['centres'],
): ProductionItem {
  const { articleId, tauxTva, commentaire, sousArticles } = dish;
  const article = RealmService.getReadable().find('Article', articleId ?? '');
  return {
    article: { id: articleId ?? '', nom: article?.libelle, sousArticles },
    quantity: 0,
    tauxTva,
    niveauSuite,
    commentaire,
    centres,
  };
}

/** What stands on a slip alike stands on one line. */
export function addWish(
  wishes: Map<string, Wish>,
  item: ProductionItem,
  dish: Dish,
  portion: Announced,
): void {
  const line = JSON.stringify([kitchenKey(dish), item.niveauSuite, item.commentaire, stationsOf(item)]);
  const same = wishes.get(line);
  wishes.set(line, {
    ...item,
    quantity: exactAmount((same?.quantity ?? 0) + portion.quantity),
    annonce: [...(same?.annonce ?? []), portion],
  });
}

/** The course in which the kitchen has the portion once it was told of it, and whether that is news to it. */
function courseNow(
  order: OrderCopy,
  portion: Portion,
  dish: Dish,
  isSale: boolean,
): { readonly course: Course; readonly isNews: boolean } {
  const { niveauSuite: niveau } = dish;
  // A sale can't be called: what nobody was told of is made at once.
  const waits = !isSale && awaitsCall(order, dish);
  if (toldOf(portion) <= 0) return { course: { niveau, waits }, isNews: false };
  const known = courseOf(order, portion);
  // Who pays hasn't said that the rest may come.
  if (isSale) return { course: known, isNews: false };
  // What is being made waits only when somebody has moved it to another course.
  const isNews = known.waits ? !waits : waits && niveau !== known.niveau;
  return { course: isNews || known.waits ? { niveau, waits } : known, isNews };
}

/** The portion once all stations know of it; as it was when nobody prepares it. */
function announce(
  portion: Portion,
  order: OrderCopy,
  { isSale, hasCourses }: Readonly<Record<'isSale' | 'hasCourses', boolean>>,
  news: Map<string, News>,
): Portion {
  const left = leftOf(portion);
  const dish = portion.dish?.value;
  if (!dish?.articleId || left <= 0) return portion;
  const known = toldOf(portion);
  const noteBefore = portion.told?.value.note || null;
  const { course, isNews } = courseNow(order, portion, dish, isSale);
  const isChanged = known > 0 && (isNews || noteBefore !== (dish.commentaire || null));
  // Where no course can be called, the slip has none: they only say what comes first.
  const isMadeNow = hasCourses && !course.waits;
  const wanted = itemOfDish(dish, isMadeNow ? 0 : dish.niveauSuite);
  const makers = stationsOf(wanted);
  const paper = onPaper(portion, makers);
  // The makers, once none of the stations that were told is in use.
  const holders = stationsOf({ ...wanted, centres: [...paper.keys()] });
  // Who makes the dish only now makes what those before have missed of it.
  const former = [...paper].flatMap(([id, quantity]) => (makers.includes(id) ? [] : [quantity]));
  const madeBefore = Math.min(known, ...former);
  const concerned = { ...wanted, centres: [...holders, ...makers] };
  const heard: string[] = [];
  let isTold = isChanged;
  for (const [id, [item]] of groupArticlesByProductionCentre([concerned])) {
    const station = getCentreProduction(id);
    if (!station || !item) continue;
    const own = news.get(id) ?? { station, fresh: new Map(), changed: new Map(), isInformed: false };
    news.set(id, own);
    const has = paper.get(id) ?? madeBefore;
    const lacks = makers.includes(id) ? exactAmount(left - has) : 0;
    const isHolder = has > 0 && holders.includes(id);
    if (lacks > 0 || isHolder) heard.push(id);
    if (lacks > 0) {
      isTold = true;
      addWish(own.fresh, item, dish, shareOf(order, portion, dish, lacks));
    }
    if (!isHolder) continue;
    own.isInformed = true;
    if (!isChanged) continue;
    const before = { noteBefore, ...(isNews && { courseBefore: courseOf(order, portion) }) };
    addWish(own.changed, item, dish, { ...shareOf(order, portion, dish, has), ...before });
  }
  if (heard.length === 0) return portion;
  const { told } = portion;
  // A station that isn't in use keeps its paper until another one was told of the dish.
  const centres = isTold ? heard : [...paper.keys()].filter((id) => paper.get(id));
  const value = { quantity: left, note: dish.commentaire };
  const isCorrected = isChanged || Object.keys(told?.value.missing ?? {}).length > 0;
  return {
    ...portion,
    told: told ? { value, count: told.count + (isCorrected ? 1 : 0) } : first(value),
    course: setAnew(portion.course, { ...course, centres }),
  };
}

/** Dishes that were paid while they waited for a course that nobody can call any more are made, too. */
function announcePaid(order: OrderCopy, hasCourses: boolean, news: Map<string, News>): Partial<OrderCopy> {
  const paid = Object.entries(order.paidDishes ?? {}).map(([id, entry]): [string, typeof entry] => {
    const { dish, quantity, waits, centres } = entry.value;
    if (!waits || awaitsCall(order, dish)) return [id, entry];
    let isRouted = false;
    const wanted = itemOfDish(dish, hasCourses ? 0 : dish.niveauSuite, centres);
    for (const [centreId, [item]] of groupArticlesByProductionCentre([wanted])) {
      const station = getCentreProduction(centreId);
      if (!station || !item) continue;
      isRouted = true;
      const own = news.get(centreId) ?? { station, fresh: new Map(), changed: new Map(), isInformed: false };
      news.set(centreId, { ...own, isInformed: true });
      addWish(own.changed, item, dish, {
        id,
        quantity,
        key: productionKeyOfDish(dish) ?? '',
        noteBefore: dish.commentaire,
        courseBefore: { niveau: dish.niveauSuite, waits: true },
      });
    }
    return [id, isRouted ? setAnew(entry, { ...entry.value, waits: false }) : entry];
  });
  return paid.length > 0 ? { paidDishes: Object.fromEntries(paid) } : {};
}

/**
 * The slips that tell each station what it doesn't know of an order yet, and the order as it is known once they are on
 * their way. A note or course that has changed goes out under a banner of its own.
 */
export function announceDishes(
  order: OrderCopy,
  ticket: TicketDeProduction,
  isSale = false,
): { readonly order: OrderCopy; readonly slips: Slip[] } {
  const news = new Map<string, News>();
  const hasCourses =
    !isSale &&
    Boolean(ticket.table) &&
    [...order.portions.map(({ dish }) => dish?.value), ...waitingDishes(order).map(({ dish }) => dish)].some(
      (dish) => (dish?.niveauSuite ?? 0) > 0,
    );
  const portions = order.portions.map((portion) => announce(portion, order, { isSale, hasCourses }, news));
  const paid = isSale ? {} : announcePaid(order, hasCourses, news);
  const note = ticket.commentaire || null;
  const noteBefore = order.toldNote?.value || null;
  const isNoteNews = note !== noteBefore;
  const slips = [...news.values()].flatMap(({ station, fresh, changed, isInformed }) => {
    const hasChanges = changed.size > 0 || (isNoteNews && isInformed);
    const before = isNoteNews ? { noteBefore } : {};
    const change = { banner: 'MODIFICATION', hasCourses, ...before };
    return [
      ...(hasChanges ? makeSlips(station, [...changed.values()], ticket, change) : []),
      ...(fresh.size > 0 ? makeSlips(station, [...fresh.values()], ticket, { hasCourses }) : []),
    ];
  });
  return {
    order: { ...order, portions, ...paid, ...(news.size > 0 && { toldNote: setAnew(order.toldNote, note) }) },
    slips,
  };
}
