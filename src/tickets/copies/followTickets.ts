/*
 * Takes a copy of each order before the caller's work changes its ticket, then compares that copy
 * with the lines found afterwards, so dishes can be traced between orders and into a sale.
 * Surviving orders are stored with their new settings, notes and payment counts; ended ones keep
 * only what stops their dishes from returning. Orders elsewhere that share dishes catch up last.
 */
import { RealmService } from '../../data/RealmService';
import type { Ticket } from '../../data/records';
import { paiementsEnregistres } from '../paiementsEnregistres';
import { sentText } from '../sent/sentQuantities';
import { followLines } from './followLines';
import { followMoved } from './followMoved';
import { nameOfSale } from './isSameSale';
import { EMPTY, hasDishes, type OrderCopy, setAnew, whatStays } from './joinCopies';
import { paidDishesOf, withPaidDishes } from './knownCourses';
import { orderIdOf, readNotes, writeNotes, writeOrder } from './notes';
import { countPayments, paymentCount } from './payments';
import { keepOrder, linesOf, orderOfTicket, withTicket } from './storedOrders';
import { sentOf } from './told';

const noteOf = ({ settings }: OrderCopy) =>
  (settings.commentaire?.value as [string | null] | undefined)?.[0] ?? null;
/**
 * No note and nothing told both read as null, so an order without a note counts as told.
 */
const isNoteTold = (order: OrderCopy) => (order.toldNote?.value ?? null) === noteOf(order);

/**
 * Does something to stored orders, inside the caller's write transaction, and lets their copies follow: what the
 * kitchen was told of a dish goes along with it, also to this sale. An order that is gone afterwards has ended.
 */
export function followTickets(tickets: readonly Ticket[], work: () => void, sale?: Ticket): void {
  const realm = RealmService.getRealm();
  // Must come before the work, which may remove tickets or move their lines and payments.
  const before = tickets.map((ticket) => ({
    id: ticket.id,
    orderId: orderIdOf(realm, ticket.id),
    order: orderOfTicket(realm, ticket),
    payments: paiementsEnregistres(realm, ticket).map(
      ({ id }) => [id, paymentCount(realm, ticket.id, id) + 1] as const,
    ),
  }));
  work();

  const after = before.map(({ id }) => realm.find('Ticket', id));
  // Results keep the order of the input: each index matches `before`, and a sale comes last. A
  // portion of 3 with 2 left on its ticket and 1 on the sale gets a gone of 1.
  const followed = followLines([
    ...before.map(({ order, orderId }, at) => ({
      copy: order,
      lines: after[at] ? linesOf(after[at]) : [],
      orderId,
    })),
    ...(sale ? [{ copy: EMPTY, lines: linesOf(sale), sale: nameOfSale(sale) }] : []),
  ]);
  const copies = before.map(({ order }) => order);
  const paidDishes = {
    // An order that has gone into another one leaves it what waits for its call.
    ...Object.assign({}, ...copies.filter((_, at) => !after[at]).map((order) => order.paidDishes)),
    ...(sale && paidDishesOf(followed.at(-1)!)),
  };
  // The first surviving order takes over the waiting paid dishes; at -1 no order does.
  const heir = after.findIndex(Boolean);
  const areNotesTold = before.every(({ order }) => !hasDishes(order) || isNoteTold(order));
  for (const [at, { id, orderId, payments }] of before.entries()) {
    const ticket = after[at];
    if (!ticket) {
      writeOrder(realm, orderId, whatStays(followed[at]!));
      continue;
    }
    const order = withTicket(
      at === heir ? withPaidDishes(followed[at]!, paidDishes) : followed[at]!,
      ticket,
      copies,
    );
    // One untold note among orders with dishes keeps the old told note, so the difference stays
    // visible.
    const toldNote = areNotesTold ? setAnew(order.toldNote, noteOf(order)) : order.toldNote;
    keepOrder(realm, orderId, { ...order, ...(toldNote && { toldNote }) });
    if (!ticket.isValid) continue;
    const own = new Set(payments.map(([paiement]) => paiement));
    const here = new Set(paiementsEnregistres(realm, ticket).map((paiement) => paiement.id));
    // A payment counted 2 on its former order arrives here with 3.
    const moved = before.flatMap((other) => other.payments).filter(([paiement]) => here.has(paiement));
    countPayments(
      realm,
      id,
      moved.filter(([paiement]) => !own.has(paiement)),
    );
  }
  // Needs a loop of its own, because it reads and may rewrite orders stored above.
  for (const { orderId } of before) followMoved(realm, orderId);
  if (!sale) return;
  sale.quantitesImprimees = sentText(sentOf(followed.at(-1)!));
  writeNotes(realm, sale.id, { ...readNotes(realm, sale.id), orderId: before[0]!.orderId });
}
