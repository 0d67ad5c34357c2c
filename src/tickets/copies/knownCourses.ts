import type { Dish } from './Dish';
import {
  type Course,
  first,
  joinCopies,
  type OrderCopy,
  type PaidDish,
  type Portion,
  setAnew,
  toldOf,
} from './joinCopies';

const tableOf = ({ settings }: OrderCopy) =>
  (settings.table?.value as readonly unknown[] | undefined)?.[0] || null;

/** Whether this dish of the order waits to be called: without a table nobody calls anything. */
export const awaitsCall = (order: OrderCopy, { niveauSuite }: Dish): boolean =>
  niveauSuite > 0 && tableOf(order) !== null && !order.courses[niveauSuite]?.value;

/** As the kitchen was told; an older register didn't note it, and told what the order says. */
export const courseOf = (order: OrderCopy, { course, dish }: Portion): Course =>
  course?.value ?? { niveau: dish!.value.niveauSuite, waits: awaitsCall(order, dish!.value) };

/** The order with all its dishes in the courses that the kitchen has them in: whatever changes next, it was told that. */
export function withKnownCourses(order: OrderCopy): OrderCopy {
  const isNoted = (portion: Portion) => portion.course || !portion.dish || toldOf(portion) <= 0;
  if (order.portions.every(isNoted)) return order;
  const portions = order.portions.map((portion) =>
    isNoted(portion) ? portion : { ...portion, course: first(courseOf(order, portion)) },
  );
  return { ...order, portions };
}

/** So much of a dish waits for its course in the kitchen. */
export type Waiting = {
  readonly id: string;
  readonly from?: string;
  readonly dish: Dish;
  readonly niveau: number;
  /** The course in which the kitchen has it, if it has moved since. */
  readonly announcedIn: number;
  readonly centres?: readonly string[] | undefined;
  readonly quantity: number;
  /** It is on a sale by now. */
  readonly isPaid: boolean;
};

/** Everything that was announced as waiting and never called, also what was paid meanwhile. */
export function waitingDishes(order: OrderCopy): Waiting[] {
  const open = order.portions.flatMap((portion): Waiting[] => {
    const { id, from, dish } = portion;
    const quantity = toldOf(portion);
    if (!dish || quantity <= 0) return [];
    const { niveau: announcedIn, waits, centres } = courseOf(order, portion);
    const { niveauSuite: niveau } = dish.value;
    const known = { id, ...(from && { from }), dish: dish.value, niveau, announcedIn, centres, quantity };
    return waits ? [{ ...known, isPaid: false }] : [];
  });
  const paid = Object.entries(order.paidDishes ?? {}).flatMap(([id, { value }]): Waiting[] => {
    const { dish, quantity, waits, centres } = value;
    const { niveauSuite: niveau } = dish;
    return waits ? [{ id, dish, niveau, announcedIn: niveau, centres, quantity, isPaid: true }] : [];
  });
  return [...open, ...paid];
}

/** The order once these dishes wait for their call, or no longer do. */
export function withWaiting(
  order: OrderCopy,
  isMeant: (dish: Pick<Waiting, 'id' | 'from' | 'niveau'>) => boolean,
  waits: boolean,
): OrderCopy {
  const paid = Object.entries(order.paidDishes ?? {}).map(([id, entry]): [string, typeof entry] => {
    const value: PaidDish = { ...entry.value, waits };
    return [id, isMeant({ id, niveau: value.dish.niveauSuite }) ? setAnew(entry, value) : entry];
  });
  return {
    ...order,
    portions: order.portions.map((portion) => {
      const { id, from, dish } = portion;
      if (!dish || toldOf(portion) <= 0) return portion;
      const { niveauSuite: niveau } = dish.value;
      if (!isMeant({ id, ...(from && { from }), niveau })) return portion;
      const known = courseOf(order, portion);
      if (known.waits === waits) return portion;
      return { ...portion, course: setAnew(portion.course ?? first(known), { ...known, niveau, waits }) };
    }),
    ...(paid.length > 0 && { paidDishes: Object.fromEntries(paid) }),
  };
}

type PaidDishes = NonNullable<OrderCopy['paidDishes']>;

/** Of what was sold, what its order has to remember: it still waits, in the course that the kitchen has it in. */
export function paidDishesOf(sold: OrderCopy): PaidDishes {
  return Object.fromEntries(
    waitingDishes(sold).map(({ id, from, dish, announcedIn, centres, quantity }) => [
      id,
      first({
        dish: { ...dish, niveauSuite: announcedIn },
        quantity,
        waits: true,
        ...(centres && { centres }),
        ...(from && { from }),
      }),
    ]),
  );
}

export function withPaidDishes(order: OrderCopy, added: PaidDishes): OrderCopy {
  const paidDishes = { ...added, ...order.paidDishes };
  return Object.keys(paidDishes).length > 0 ? { ...order, paidDishes } : order;
}

/** Whether a register that hadn't heard of the payment yet has had the dish made, with all that it was ordered with. */
const isMadeIn = (order: OrderCopy, id: string, { from }: PaidDish): boolean =>
  !order.paidDishes?.[id] &&
  order.portions.some(
    (portion) =>
      (portion.from ?? portion.id) === from && toldOf(portion) > 0 && !courseOf(order, portion).waits,
  );

/** Both copies as one. An older register calls a course without noting of which dishes: of all that it had there. */
export function joinCalls(ours: OrderCopy, theirs: OrderCopy): OrderCopy {
  const made = Object.entries({ ...ours.paidDishes, ...theirs.paidDishes }).flatMap(([id, { value }]) =>
    isMadeIn(ours, id, value) || isMadeIn(theirs, id, value) ? [id] : [],
  );
  const joined = withWaiting(joinCopies(ours, theirs), ({ id }) => made.includes(id), false);
  const called = Object.keys(joined.courses).filter(
    (niveau) => theirs.courses[niveau]?.value && !ours.courses[niveau]?.value,
  );
  if (called.length === 0) return joined;
  const unnoted = new Set(theirs.portions.filter(({ course }) => !course).map(({ id }) => id));
  return withWaiting(joined, ({ id, niveau }) => unnoted.has(id) && called.includes(String(niveau)), false);
}
