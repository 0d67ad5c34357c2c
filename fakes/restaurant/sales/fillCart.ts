/*
 * Turns a visit into a filled cart by driving the register's own `ticketStore`, the way an
 * operator would. `findOrders` first builds an index from names to articles on sale; `fillCart`
 * then draws articles from it, answers their options and adds them one by one. The store is
 * shared, so `fillCart` takes its snapshot and then empties the store for the next caller. Chance
 * comes from one running sequence, so an additional draw here changes every sale after it.
 */
import type { Cart } from '../../../src/cart/Cart';
import type { RemiseGlobale } from '../../../src/cart/CartTotals';
import { preparerAjout } from '../../../src/cart/lines/preparerAjout';
import { ticketStore } from '../../../src/cart/ticketStore';
import { articlesEnVente } from '../../../src/data/preload/articlesEnVente';
import type { SerializedArticle } from '../../../src/data/preload/SerializedArticle';
import { construireSousArticles, type OptionSelection } from '../../../src/sale/options/groupesForces';
import { restaurantSuisse } from '../../configurator/restaurantSuisse';
import type { Chance } from './chance';
import type { Visit } from './VISITS';

const { dispatch, getSnapshot } = ticketStore;

export type Find = (from: string) => readonly SerializedArticle[];

/** What may be ordered at a price of its own, by the article's name and by the screen or folder where it lies. */
export function findOrders(): Find {
  // Keyed by name, as the configured articles below are matched by name; of two with the same name
  // the later one stays.
  const sold = new Map(
    [...articlesEnVente().values()]
      .filter(({ typeArticle }) => typeArticle === 'normal')
      .map((article) => [article.libelle, article]),
  );
  const orders = new Map<string, SerializedArticle[]>();
  for (const { libelle, ecran } of restaurantSuisse.articles ?? []) {
    const article = ecran && sold.get(libelle);
    // Articles at 0, such as those whose price is typed in at the till, would give sales worth
    // nothing.
    if (!article || article.prix === 0) continue;
    orders.set(libelle, [article]);
    // The innermost folder counts: 'Hôtel##Boutique' files the article under 'Boutique' and not
    // under 'Hôtel', while a plain 'Hôtel' stays as it is.
    const place = ecran.split('##').at(-1)!;
    orders.set(place, [...(orders.get(place) ?? []), article]);
  }
  return (from) => {
    const articles = orders.get(from);
    if (!articles) throw new Error(`Nobody can order ${from}`);
    return articles;
  };
}

/** What a guest answers when asked for the options of a dish. */
function chooseOptions({ groupesOptions }: SerializedArticle, luck: Chance): OptionSelection {
  // Maps each group's id to one option taken once, which meets a minimum of 1.
  return new Map(
    groupesOptions
      .filter(({ choixMin }) => choixMin > 0 || luck.is(0.25))
      .map(({ id, sousArticles }) => [id, new Map([[luck.pick(sousArticles).id, 1]])]),
  );
}

const NOTES = ['Sans coriandre', 'Allergie aux noix', 'Bien chaud', 'Pour partager'];

/** What the guests of a visit order, in the register's own cart, which is empty again. */
export function fillCart(
  { guests, courses, takesAway }: Visit,
  { find, luck }: { readonly find: Find; readonly luck: Chance },
  remiseGlobale: RemiseGlobale | null = null,
): Cart {
  // Comes before the articles, because `preparerAjout` reads the cart as it stands.
  dispatch({ type: 'SET_ORDER_TYPE', payload: { orderType: takesAway ? 'takeAway' : 'dineIn' } });
  function order(from: string): void {
    const article = luck.pick(find(from));
    const sousArticles = construireSousArticles(article.groupesOptions, chooseOptions(article, luck));
    // One article in a hundred is given away at 0; null sets no special price.
    const offered = luck.is(0.01) ? 0 : null;
    const added = { quantity: 1, customPrice: offered };
    dispatch({
      type: 'ADD_ITEM',
      payload: preparerAjout(getSnapshot(), { ...article, sousArticles }, added),
    });
    if (luck.is(0.02))
      dispatch({ type: 'SET_ITEM_NOTE', payload: { articleId: article.id, note: luck.pick(NOTES) } });
  }
  const count = luck.between(...guests);
  // Each guest draws anew for each course, so a share of 0.6 gives a party of five about three.
  for (const { from, share } of courses)
    for (let guest = 0; guest < count; guest++) if (luck.is(share)) order(from);
  if (!getSnapshot().hasItems) order(courses[0]!.from);
  dispatch({ type: 'SET_REMISE_GLOBALE', payload: { remiseGlobale } });
  // Must be taken before the cart is cleared, as it is what the caller gets.
  const cart = getSnapshot();
  dispatch({ type: 'CLEAR_CART' });
  dispatch({ type: 'SET_ORDER_TYPE', payload: { orderType: 'dineIn' } });
  return cart;
}
