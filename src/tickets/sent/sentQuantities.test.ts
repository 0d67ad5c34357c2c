/*
 * Pins down how a production key is spelled and how quantities kept under such keys are read,
 * added and taken away.
 */
import { expect, test } from 'vitest';
import { type Production, productionKey } from './productionKey';
import { addSent, readSent, takeSent } from './sentQuantities';

// The rate gets one decimal, so 2.65 gives 2.7 and a missing one 0.0. Options are sorted by label,
// with É before F, and a quantity that is missing or 0 counts as 1.
test.each<[Production, string]>([
  [{ articleId: 'a', tauxTva: 8.1, options: [] }, 'a_8.1'],
  [{ articleId: 'a', tauxTva: 20 }, 'a_20.0'],
  [{ articleId: 'a', tauxTva: 2.65 }, 'a_2.7'],
  [{ articleId: 'a' }, 'a_0.0'],
  [
    {
      articleId: 'a',
      tauxTva: 8.1,
      options: [{ libelle: 'SAUCE' }, { libelle: 'FRITES', quantite: 2 }, { libelle: 'ÉPICES', quantite: 0 }],
    },
    'a_8.1_sous_ÉPICES_1|FRITES_2|SAUCE_1',
  ],
])('%j is known as %s', (production, key) => {
  expect(productionKey(production)).toBe(key);
});

test('what was sent stays true through additions, removals and thirds of a dish', () => {
  const third = { beer: 1 / 3 };
  expect(addSent({ beer: 2, coffee: 1 }, { beer: 1, tea: 2 })).toEqual({ beer: 3, coffee: 1, tea: 2 });
  // 2 - 5 is held at 0, and a key at 0 is dropped; tea, never sent, doesn't appear either.
  expect(takeSent({ beer: 2, coffee: 1 }, { beer: 5, tea: 1 })).toEqual({ coffee: 1 });
  // In floating point, 1 less three thirds leaves a tiny remainder; unless it is rounded to 0, the
  // key would stay.
  expect(
    [third, third, third].reduce<object>((sent, taken) => takeSent(sent as never, taken), { beer: 1 }),
  ).toEqual({});
  expect(readSent('{"beer":2,"tea":"x"}')).toEqual({ beer: 2 });
  expect(readSent('{"beer":')).toEqual({});
});
