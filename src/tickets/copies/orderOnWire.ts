import { leftOf, type OrderCopy, type Portion, settled } from './joinCopies';

/** What the last released version knows. All else travels beside it, a new member, too. */
type FormerMember = 'portions' | 'settings' | 'courses' | 'toldNote' | 'refunded' | 'head';
type FormerPortionMember = 'id' | 'quantity' | 'gone' | 'dish' | 'told';

export type FormerOrder = Pick<OrderCopy, FormerMember>;
export type NewOfOrder = Omit<OrderCopy, FormerMember>;
/** With `from`, which older registers know: what is new needs it, too. */
export type NewOfPortion = Omit<Portion, FormerPortionMember>;

/** What is noted of an order, and what the kitchen has of it, beyond what older registers know. */
export type Cuisine = NewOfOrder & {
  /** By their ids. */
  readonly portions: Readonly<Record<string, NewOfPortion>>;
};

/** Without what is missing. */
const present = <T extends object>(members: T): T =>
  Object.fromEntries(Object.entries(members).filter(([, value]) => value)) as T;

/**
 * An order as it travels. Older registers drop members of it that they don't know, and would ask for the rest without
 * end: what is new goes beside it.
 */
export function apartForWire({ portions, settings, courses, toldNote, refunded, head, ...more }: OrderCopy): {
  readonly order: OrderCopy;
  readonly cuisine: Cuisine;
} {
  const known: [string, NewOfPortion][] = [];
  const plain = portions.map((portion) => {
    const { id, quantity, gone, dish, told, from, ...rest } = portion;
    const own = present(rest);
    if (Object.keys(own).length > 0) known.push([id, { ...own, ...(from && { from }) }]);
    const former = { id, quantity, gone, ...present({ dish, told, from }) };
    return leftOf(former) > 0 ? former : settled(former);
  });
  return {
    order: { portions: plain, settings, courses, refunded, ...present({ toldNote, head }) },
    cuisine: { ...present(more), portions: Object.fromEntries(known) },
  };
}

export function joinedFromWire(order: OrderCopy, { portions, ...more }: Cuisine): OrderCopy {
  return {
    ...order,
    ...more,
    portions: order.portions.map((portion) => {
      const known = Object.hasOwn(portions, portion.id) ? portions[portion.id]! : {};
      return leftOf(portion) > 0 ? { ...portion, ...known } : settled({ ...portion, ...known });
    }),
  };
}
