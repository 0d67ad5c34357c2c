import { leftOf, type OrderCopy, type Portion, settled } from './joinCopies';

type Known = Pick<Portion, 'course' | 'off' | 'from' | 'uses'>;

/** What is noted of an order, and what the kitchen has of it, beyond what older registers know. */
export type Cuisine = {
  /** By their ids. */
  readonly portions: Readonly<Record<string, Known>>;
  readonly paidDishes?: OrderCopy['paidDishes'];
};

/**
 * An order as it travels. Older registers drop members of it that they don't know, and would ask for the rest without
 * end: what is new goes beside it.
 */
export function apartForWire({ portions, paidDishes, ...order }: OrderCopy): {
  readonly order: OrderCopy;
  readonly cuisine: Cuisine;
} {
  const known = portions.flatMap(({ id, course, off, from, uses }): [string, Known][] => {
    const own = { ...(course && { course }), ...(off && { off }), ...(uses && { uses }) };
    return Object.keys(own).length > 0 ? [[id, { ...own, ...(from && { from }) }]] : [];
  });
  const plain = portions.map(({ course: _course, off: _off, uses: _uses, ...portion }) =>
    leftOf(portion) > 0 ? portion : settled(portion),
  );
  return {
    order: { ...order, portions: plain },
    cuisine: { portions: Object.fromEntries(known), ...(paidDishes && { paidDishes }) },
  };
}

export function joinedFromWire(order: OrderCopy, { portions, paidDishes }: Cuisine): OrderCopy {
  return {
    ...order,
    portions: order.portions.map((portion) => {
      const known = Object.hasOwn(portions, portion.id) ? portions[portion.id]! : {};
      return leftOf(portion) > 0 ? { ...portion, ...known } : settled({ ...portion, ...known });
    }),
    ...(paidDishes && { paidDishes }),
  };
}
