import { buildCartSignature } from '../../cart/buildCartSignature';
import type { CartItem } from '../../cart/CartItem';
import type { RemiseGlobale } from '../../cart/CartTotals';
import { chiffrerLigne } from '../../cart/lines/chiffrerLigne';
import { parNiveau } from '../../cart/lines/parNiveau';
import { paiementActions, paiementStore } from '../../cart/paiements/paiementStore';
import { ticketStore } from '../../cart/ticketStore';
import { RealmService } from '../../data/RealmService';
import { type CartCopy, copyForCart } from '../../tickets/copies/cartCopies';
import { type Dish, dishOfLine, keyOfDish } from '../../tickets/copies/Dish';
import { followLines } from '../../tickets/copies/followLines';
import { isSameCopy, joinCopies, type OrderCopy, setAnew } from '../../tickets/copies/joinCopies';
import { linesOfPortions } from '../../tickets/copies/linesOfPortions';
import { orderIdOf } from '../../tickets/copies/memory';
import { storedOrder } from '../../tickets/copies/receiveOrder';
import { ticketIdOf } from '../../tickets/copies/ticketIdOf';
import { withoutDisputed } from '../../tickets/copies/withoutDisputed';
import { ligneEnPanier } from '../../tickets/orders/ligneEnPanier';
import { remiseGlobaleDuTicket } from '../../tickets/orders/remiseGlobaleDuTicket';
import { paiementsDuTicket } from '../../tickets/paiementsDuTicket';
import { readTicket } from '../../tickets/readTicket';
import { toLigne } from '../finalising/toLigne';

/** A line of the cart as it would be stored. */
function dishOfItem(item: CartItem): Dish {
  const { article, tva, sousArticles, ...ligne } = toLigne(item, 0);
  return dishOfLine({
    ...ligne,
    article,
    tva: tva?.id ? { id: tva.id } : null,
    sousArticles: sousArticles.map((option, ordre) => ({
      ...{
        libelle: option.libelle || '',
        quantite: option.quantite || 1,
        prixUnitaire: option.prixUnitaire ?? 0,
      },
      ...{ ordre: option.ordre || ordre, numeroGroupe: 0, articleId: option.articleId || null },
      ...{ tauxTVA: option.tauxTVA, montantTVA: option.montantTVA, montantTTC: option.montantTTC },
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
    items.push(resized(item, quantity));
  }
  return parNiveau(items);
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

/**
 * Brings what was changed meanwhile in the order of the open cart into the cart, which keeps what was changed in it. What
 * another register has sold or taken off goes.
 */
export function joinOpenCart(): void {
  const cart = ticketStore.getSnapshot();
  const { currentPendingTicketId: id, absorbedTicketIds, copies, remiseGlobale: remise } = cart;
  const copy = id && Object.hasOwn(copies, id) ? (copies[id] as CartCopy) : null;
  // Several orders in one cart are joined when it is stored.
  if (!id || !copy || absorbedTicketIds.length > 0) return;
  const realm = RealmService.getReadable();
  const orderId = orderIdOf(realm, id);
  const stored = storedOrder(realm, orderId);
  if (isSameCopy(stored, copy.order)) return;

  const lines = cart.items.map((item) => ({ id: item.itemId, dish: dishOfItem(item) }));
  const [followed] = followLines([{ copy: copy.order, lines }]);
  const changed = withoutDisputed(copy.order, followed!, stored);
  const { settings } = copy.order;
  const joined = joinCopies(
    {
      ...changed,
      settings: {
        ...settings,
        table: setAnew(settings.table, [cart.tableNumber]),
        commentaire: setAnew(settings.commentaire, [cart.note]),
        remise: setAnew(
          settings.remise,
          remise ? [remise.type, remise.valeur, remise.libelle] : [null, null, null],
        ),
      },
    },
    stored,
  );

  const ticket = readTicket(ticketIdOf(realm, orderId));
  const sellable = ticket?.lignes.filter(({ article }) => article) ?? [];
  const items = itemsOf(linesOfPortions(joined.portions), [
    ...cart.items.map((item, at): Named => [keyOfDish(lines[at]!.dish), item]),
    ...sellable.map((ligne): Named => [keyOfDish(dishOfLine(ligne)), ligneEnPanier(ligne)]),
  ]);
  const [remiseGlobale, note] = [remiseOf(joined), first(joined, 'commentaire')];
  ticketStore.dispatch({
    type: 'FOLLOW_ORDER',
    payload: {
      ...{ items, remiseGlobale, note },
      tableNumber: first(joined, 'table'),
      currentPendingTicketId: ticket?.id ?? null,
      copies: ticket ? copyForCart(realm, ticket.id) : {},
      cartBaseline:
        ticket &&
        buildCartSignature(sellable.map(ligneEnPanier), remiseGlobaleDuTicket(ticket), ticket.commentaire),
    },
  });
  const { paiements } = paiementStore.getSnapshot();
  // Of an order that is sold or over they would pay for the next guest.
  if (paiements.every(({ id: paiement }) => paiement && copy.paiements.includes(paiement)))
    paiementActions.loadPaiements(ticket ? paiementsDuTicket(ticket) : []);
  paiementActions.setMontantTotal(ticketStore.getSnapshot().total);
}
