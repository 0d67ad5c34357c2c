/*
 * Sorts the waiting orders in one of three ways, each with its own comparison.
 */
import type { WaitingOrder } from './readWaitingOrders';

export const SORT_MODES = ['oldest', 'table', 'recent'] as const;

export type OrderSort = (typeof SORT_MODES)[number];

/**
 * Digits compare as numbers: T2 stands before T10.
 */
const collator = new Intl.Collator(undefined, { numeric: true });
const newestFirst = (a: WaitingOrder, b: WaitingOrder) => b.createdAt - a.createdAt;

const COMPARE: Readonly<Record<OrderSort, (a: WaitingOrder, b: WaitingOrder) => number>> = {
  // By the last change, whereas `recent` goes by the creation.
  oldest: (a, b) => a.changedAt - b.changedAt,
  recent: newestFirst,
  // Those without a table come last.
  table: (a, b) =>
    a.table && b.table
      ? collator.compare(a.table, b.table)
      : Number(!a.table) - Number(!b.table) || newestFirst(a, b),
};

export function sortOrders(orders: readonly WaitingOrder[], mode: OrderSort): WaitingOrder[] {
  // Gives a new array, as the one handed in is read-only.
  return orders.toSorted(COMPARE[mode]);
}
