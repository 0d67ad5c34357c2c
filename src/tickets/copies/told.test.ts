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
  const { order, rest } = withoutAnnounced({ ...EMPTY, portions: [stayed] }, 'cuisine', slip);
  expect(order.portions[0]!.told!.value.missing).toEqual({ cuisine: 1 });
  expect(rest).toEqual([slip[0]]);
});
