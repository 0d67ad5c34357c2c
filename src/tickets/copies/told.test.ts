/*
 * Checks how `withoutAnnounced` undoes a lost slip: on a portion that is still on the order, and
 * on a dish that was paid. Both tests also look at `rest`, the shares that this order couldn't
 * account for.
 */
import { expect, test } from 'vitest';
import { EMPTY, first, type Portion } from './joinCopies';
import { withoutAnnounced } from './told';

test('of a lost slip each table misses what it has, and leaves the rest to the table where that went', () => {
  const dish = first({ articleId: 'soupe', sousArticles: [], tauxTva: 8.1 } as never);
  const stayed: Portion = {
    ...{ id: 'offered', from: 'soup', quantity: 1, gone: 0 },
    ...{ dish, told: first({ quantity: 1, note: null }) },
  };
  const slip = [
    { id: 'soup', quantity: 1, key: 'soupe_8.1' },
    { id: 'offered', from: 'soup', quantity: 1, key: 'soupe_8.1' },
  ];
  // The share `offered` matches by id and uses up the one told here. The share `soup` matches by
  // `from` afterwards, but 1 told less 1 missed leaves 0, so it stays in `rest`.
  const { order, rest } = withoutAnnounced({ ...EMPTY, portions: [stayed] }, 'cuisine', slip);
  expect(order.portions[0]!.told!.value.missing).toEqual({ cuisine: 1 });
  expect(rest).toEqual([slip[0]]);
});

test('a dish that was paid is told again once the slip is lost that had it made', () => {
  const paid = { dish: { articleId: 'soupe', niveauSuite: 1 } as never, quantity: 1, waits: false };
  const share = { id: 'paid', quantity: 1, key: 'soupe_8.1', noteBefore: null };
  const copy = { ...EMPTY, paidDishes: { paid: first(paid) } };
  const lost = withoutAnnounced(copy, 'cuisine', [{ ...share, courseBefore: { niveau: 1, waits: true } }]);
  expect([lost.order.paidDishes!.paid!.value.waits, lost.rest]).toEqual([true, []]);
});
