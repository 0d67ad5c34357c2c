import type { Ticket } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { estVente } from '../estVente';
import { readTicket } from '../readTicket';
import { sentText } from '../sent/sentQuantities';
import type { PaiementData } from '../TicketData';
import { type CartCopy, dishesOfSale, waitingLines } from './cartCopies';
import { followLines } from './followLines';
import { followMoved } from './followMoved';
import { nameOfSale } from './isSameSale';
import { EMPTY, joinCopies, type OrderCopy } from './joinCopies';
import { withPaidDishes } from './knownCourses';
import { orderIdOf, readNotes, readOrder, writeNotes } from './notes';
import { countPayments, paymentCount, takePayments, withoutRefunded } from './payments';
import { keepOrder, linesOf, orderOfTicket, withTicket } from './storedOrders';
import { sentOf } from './told';

/** A ticket from which the cart took dishes, just before the cart is stored. */
export type Source = {
  readonly ticketId: string;
  readonly orderId: string;
  /** As the cart showed it. */
  readonly shown: CartCopy;
  /** As it is stored now; null for a sale that was opened again. */
  readonly stored: OrderCopy | null;
  /** The money that is stored on it now. */
  readonly paiements: readonly PaiementData[];
  /** Of that, what was recorded since. */
  readonly newPayments: readonly PaiementData[];
};

/** The orders of the cart with these ids, and the sale that was opened again, if one was. */
export function sourcesOf(
  realm: ObjectStore,
  ids: readonly string[],
  copies: Readonly<Record<string, unknown>>,
): Source[] {
  return [...new Set([...ids, ...Object.keys(copies)])].flatMap((ticketId): Source[] => {
    const copy = Object.hasOwn(copies, ticketId) ? (copies[ticketId] as CartCopy) : null;
    const ticket = realm.find('Ticket', ticketId);
    const orderId = orderIdOf(realm, ticketId);
    if (ticket && !estVente(ticket)) {
      const stored = orderOfTicket(realm, ticket);
      const paiements = readTicket(ticketId)?.paiements ?? [];
      const shown = copy ?? { order: stored, paiements: paiements.map(({ id }) => id) };
      const newPayments = paiements.filter(({ id }) => !shown.paiements.includes(id));
      return [{ ticketId, orderId, shown, stored, paiements, newPayments }];
    }
    const shown = copy ?? (ticket && { order: dishesOfSale(realm, ticket), paiements: [] });
    if (!shown) return [];
    // Sold or ended on another register meanwhile: what the cart showed of it is gone there already.
    const stored = ids.includes(ticketId) && copy ? readOrder(realm, orderId) : null;
    return [{ ticketId, orderId, shown, stored, paiements: [], newPayments: [] }];
  });
}

type Tell = (order: OrderCopy) => OrderCopy;

/**
 * Lets the orders follow the cart that was stored as this ticket, inside the same write transaction. `tell` hears of its
 * dishes and gives them back as the kitchen knows them then. What the cart never showed stays on its order.
 */
export function followCart(realm: ObjectStore, ticket: Ticket, sources: readonly Source[], tell: Tell): void {
  keepOrders(realm, ticket, sources, tell);
  // The cart may have shown dishes that stood elsewhere by then.
  for (const { stored, orderId } of sources) if (stored) followMoved(realm, orderId);
}

function keepOrders(realm: ObjectStore, ticket: Ticket, sources: readonly Source[], tell: Tell): void {
  const isSale = estVente(ticket);
  const own = sources.find(({ ticketId }) => ticketId === ticket.id);
  const edited = isSale ? undefined : own;
  const others = sources.filter((source) => source !== edited);
  const [dishes, ...rests] = followLines([
    {
      copy: edited?.shown.order ?? EMPTY,
      lines: linesOf(ticket),
      ...(isSale ? { sale: nameOfSale(ticket) } : { orderId: edited?.orderId ?? ticket.id }),
    },
    ...others.map(({ shown, orderId }) => ({ copy: shown.order, lines: [], orderId })),
  ]);
  const toldNote = [own, ...others].find((source) => source?.shown.order.toldNote)?.shown.order.toldNote;
  const paidDishes = Object.assign({}, ...others.map(({ shown }) => shown.order.paidDishes));
  const order = withTicket(
    withPaidDishes({ ...dishes!, ...(toldNote && { toldNote }) }, isSale ? {} : paidDishes),
    ticket,
    // What a sale says of its courses was said by its order.
    isSale ? sources.map(({ shown }) => shown.order) : undefined,
  );

  for (const [at, { stored, shown, ticketId, orderId, paiements, newPayments }] of others.entries()) {
    if (!stored) continue;
    const rest = joinCopies(
      withoutRefunded(
        realm,
        rests[at]!,
        { ticketId, orderId, known: shown.paiements, before: paiements },
        ticket,
      ),
      stored,
    );
    const isWaiting = ticketId === ticket.id && newPayments.length > 0;
    const left = keepOrder(realm, orderId, rest, isWaiting);
    if (left && isWaiting) takePayments(realm, left, newPayments, {});
  }
  if (isSale) {
    const sold = tell(order);
    ticket.quantitesImprimees = sentText(sentOf(sold));
    const orderId = (own ?? others.find(({ stored }) => stored))?.orderId;
    const more = { ...(orderId && orderId !== ticket.id && { orderId }), ...waitingLines(sold) };
    if (Object.keys(more).length > 0)
      writeNotes(realm, ticket.id, { ...readNotes(realm, ticket.id), ...more });
    return;
  }
  const orderId = edited?.orderId ?? ticket.id;
  const changed = withoutRefunded(
    realm,
    order,
    { ticketId: ticket.id, orderId, known: edited?.shown.paiements ?? [], before: edited?.paiements ?? [] },
    ticket,
  );
  const joined = edited?.stored ? joinCopies(changed, edited.stored) : changed;
  // All that the cart held may have been taken off elsewhere.
  if (!keepOrder(realm, orderId, tell(joined))) return;
  const here = new Set(ticket.paiements.map(({ id }) => id));
  const moved = others.flatMap(({ ticketId, shown }) =>
    shown.paiements
      .filter((id) => here.has(id))
      .map((id) => [id, paymentCount(realm, ticketId, id) + 1] as const),
  );
  countPayments(realm, ticket.id, moved);
}
