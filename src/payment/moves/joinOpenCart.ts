import { buildCartSignature } from '../../cart/buildCartSignature';
import type { Cart } from '../../cart/Cart';
import type { CartItem } from '../../cart/CartItem';
import type { RemiseGlobale } from '../../cart/CartTotals';
import { byCourse } from '../../cart/lines/byCourse';
import { chiffrerLigne } from '../../cart/lines/chiffrerLigne';
import { abandonnerPanier } from '../../cart/operation/abandonnerPanier';
import { hasDoubtfulPayment } from '../../cart/paiements/hasUnstoredMoney';
import { paiementActions } from '../../cart/paiements/paiementStore';
import { ticketStore } from '../../cart/ticketStore';
import { generateUUID } from '../../data/generateUUID';
import { RealmService } from '../../data/RealmService';
import { copyForCart } from '../../tickets/copies/cartCopies';
import { type Dish, dishOfLine, keyOfDish } from '../../tickets/copies/Dish';
import { followLines, type Line } from '../../tickets/copies/followLines';
import { EMPTY, joinCopies, type OrderCopy, setAnew } from '../../tickets/copies/joinCopies';
import { linesOfPortions } from '../../tickets/copies/linesOfPortions';
import { withOtherIds } from '../../tickets/copies/uses';
import { withoutDisputed } from '../../tickets/copies/withoutDisputed';
import { ligneEnPanier } from '../../tickets/orders/ligneEnPanier';
import { remiseGlobaleDuTicket } from '../../tickets/orders/remiseGlobaleDuTicket';
import { paiementsDuTicket } from '../../tickets/paiementsDuTicket';
import { readTicket } from '../../tickets/readTicket';
import { toLigne } from '../finalising/toLigne';
import {
  hasChanged,
  lacksMoney,
  moneyGivenBack,
  moneyTaken,
  type OrderOfCart,
  ordersOfCart,
} from './ordersOfCart';
import { tellOrderEnded } from './tellOrderEnded';

/** A line of the cart as it would be stored. */
function dishOfItem(item: CartItem): Dish {
  const { article, tva, sousArticles, ...ligne } = toLigne(item, 0);
  return dishOfLine({
    ...ligne,
    article,
    tva: tva?.id ? { id: tva.id } : null,
    sousArticles: sousArticles.map((option, ordre) => ({
      libelle: option.libelle || '',
      quantite: option.quantite || 1,
      prixUnitaire: option.prixUnitaire ?? 0,
      ordre: option.ordre || ordre,
      numeroGroupe: 0,
      articleId: option.articleId || null,
      tauxTVA: option.tauxTVA,
      montantTVA: option.montantTVA,
      montantTTC: option.montantTTC,
    })),
  });
}

const resized = (item: CartItem, quantity: number): CartItem =>
  item.quantity === quantity
    ? item
    : chiffrerLigne(item, quantity, (item.remise / (item.quantity || 1)) * quantity);

type Named = readonly [key: string, item: CartItem];

/** The lines of the cart once it holds these dishes: those that say so already stay the same. */
function itemsOf(dishes: readonly Dish[], known: readonly Named[]): CartItem[] {
  const wanted = new Map(dishes.map((dish) => [keyOfDish(dish), dish.quantite]));
  const items: CartItem[] = [];
  for (const [key, item] of known) {
    const quantity = wanted.get(key);
    if (quantity === undefined) continue;
    wanted.delete(key);
    // A stored line has the id of the one in the cart that was made of it, and is another dish now.
    const isTaken = items.some(({ itemId }) => itemId === item.itemId);
    items.push(resized(isTaken ? { ...item, itemId: generateUUID() } : item, quantity));
  }
  return byCourse(items);
}

const first = (order: OrderCopy, name: 'table' | 'commentaire') =>
  ((order.settings[name]?.value as (string | null)[] | undefined)?.[0] ?? null) as string | null;

function remiseOf({ settings }: OrderCopy): RemiseGlobale | null {
  const [remiseType, remiseValeur, remiseLibelle] = (settings.remise?.value ?? []) as never[];
  return remiseGlobaleDuTicket({
    remiseType: remiseType ?? null,
    remiseValeur: remiseValeur ?? null,
    remiseLibelle: remiseLibelle ?? null,
  });
}

/** Several orders as one that has the dishes of all. Registers may know different portions by one id. */
function together(orders: readonly OrderCopy[]): OrderCopy {
  const portions = orders.flatMap((order, at) => {
    const nameOf = (id: string) => `${at} ${id}`;
    return order.portions.map((portion) =>
      at === 0
        ? portion
        : {
            ...portion,
            id: nameOf(portion.id),
            ...(portion.from && { from: nameOf(portion.from) }),
            ...(portion.uses && { uses: withOtherIds(portion.uses, nameOf) }),
          },
    );
  });
  return { ...(orders[0] ?? EMPTY), portions };
}

/** What the orders of the cart come to with what was changed in it; `current` is the one that it goes on editing. */
function joinChanges(
  cart: Cart,
  lines: readonly Line[],
  orders: readonly OrderOfCart[],
  current: OrderOfCart | undefined,
): OrderCopy {
  const { tableNumber, note, remiseGlobale: remise } = cart;
  const { settings } = (current ?? orders[0]!).shown.order;
  const shown = together(orders.map((order) => order.shown.order));
  const stored = together(orders.map((order) => order.stored.order));
  const [followed] = followLines([{ copy: shown, lines }]);
  const changed = {
    ...settings,
    table: setAnew(settings.table, [tableNumber]),
    commentaire: setAnew(settings.commentaire, [note]),
    remise: setAnew(
      settings.remise,
      remise ? [remise.type, remise.valeur, remise.libelle] : [null, null, null],
    ),
  };
  return joinCopies(
    { ...withoutDisputed(shown, followed!, stored), settings: changed },
    { ...stored, settings: current?.stored.order.settings ?? {} },
  );
}

/**
 * Brings into the open cart what has become of its orders and their money meanwhile; what was changed in the cart stays.
 * What was sold or taken off elsewhere goes, and with the last order all but what is new. False when the cart must keep
 * an order that is over, as nothing else knows of the money that was taken for it, or given back: `followOrders` stores that
 * first.
 */
export function joinOpenCart(): boolean {
  const orders = ordersOfCart();
  if (!orders.some(hasChanged) && !lacksMoney(orders)) return true;
  const living = orders.filter(({ isOver }) => !isOver);
  const taken = moneyTaken(orders);
  if (living.length === 0 && (taken.length > 0 || hasDoubtfulPayment())) return false;
  if (moneyGivenBack().some((paiement) => !living.some(({ ticketId }) => ticketId === paiement.ticketId)))
    return false;

  const cart = ticketStore.getSnapshot();
  const [current] = living;
  const lines = cart.items.map((item) => ({ id: item.itemId, dish: dishOfItem(item) }));
  const joined = joinChanges(cart, lines, orders, current);

  const tickets = living.flatMap(({ ticketId }) => readTicket(ticketId) ?? []);
  const [ticket] = tickets;
  const sellable = tickets.flatMap(({ lignes }) => lignes.filter(({ article }) => article));
  const items = itemsOf(linesOfPortions(joined.portions), [
    ...cart.items.map((item, at): Named => [keyOfDish(lines[at]!.dish), item]),
    ...sellable.map((ligne): Named => [keyOfDish(dishOfLine(ligne)), ligneEnPanier(ligne)]),
  ]);
  const [remiseGlobale, note] = [remiseOf(joined), first(joined, 'commentaire')];
  const others = Object.entries(cart.copies).filter(([id]) => !orders.some((order) => order.id === id));
  const realm = RealmService.getReadable();
  ticketStore.dispatch({
    type: 'FOLLOW_ORDER',
    payload: {
      items,
      remiseGlobale,
      note,
      tableNumber: first(joined, 'table'),
      currentPendingTicketId: ticket?.id ?? null,
      absorbedTicketIds: tickets.slice(1).map(({ id }) => id),
      copies: Object.assign(Object.fromEntries(others), ...tickets.map(({ id }) => copyForCart(realm, id))),
      cartBaseline:
        ticket && tickets.length === 1
          ? buildCartSignature(sellable.map(ligneEnPanier), remiseGlobaleDuTicket(ticket), ticket.commentaire)
          : null,
    },
  });
  paiementActions.setMontantTotal(ticketStore.getSnapshot().total);
  paiementActions.followPaiements({ stored: tickets.flatMap(paiementsDuTicket), taken });
  // The next guest begins at no table.
  if (!current && items.length === 0) abandonnerPanier();
  // Dishes and money are gone from the cart all at once.
  for (const { id, isOver, shown } of orders) if (isOver) tellOrderEnded(id, cart.tableNumber, shown.order);
  return true;
}
