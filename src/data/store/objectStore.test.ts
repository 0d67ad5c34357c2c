/*
 * Runs the store through its everyday use: creating, querying, rolling back, listening and
 * deleting. Records are created inside `write`, read back through live objects, and in two tests
 * read again after a restart, which shows what reached the file and not just the page. Each test
 * has a fresh register, so ids such as `a` and `b` can be used again.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { RealmService } from '../RealmService';
import { contains, holds, isNot, oneOf } from './conditions';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(() => register.close());

const now = new Date('2024-05-17T10:00:00Z');
const famille = (id: string, libelle: string) =>
  RealmService.getRealm().create('Famille', { id, libelle, centresProduction: ['bar'] });
/**
 * `more` is spread last, so it can add members and also replace the defaults.
 */
const article = (id: string, libelle: string, more = {}) =>
  RealmService.getRealm().create('Article', {
    id,
    libelle,
    prix: 3.5,
    prixType: 'unique',
    typeArticle: 'normal',
    actif: true,
    dateCreation: now,
    ...more,
  });

test('records keep every kind of value over a restart, in their order of creation', async () => {
  RealmService.getRealm().write(() => {
    const boissons = famille('z', 'Boissons');
    article('b', 'Café', { famille: boissons, codesBarre: ['761', '762'], stock: 4 });
    article('a', 'Thé', { articleParent: null });
  });
  await register.restart();
  // `b` was created before `a` and must come first: the order is that of creation, not of the ids.
  const [cafe, the] = RealmService.getRealm().all('Article').toArray();
  expect(cafe).toMatchObject({
    id: 'b',
    prix: 3.5,
    actif: true,
    dateCreation: now,
    stock: 4,
    codesBarre: ['761', '762'],
  });
  expect(cafe!.famille!.libelle).toBe('Boissons');
  // Spreading works only if the live record lists its fields as its own. Members that were not
  // given come back as `null`, a list as an empty one.
  expect({ ...the }).toMatchObject({ id: 'a', libelle: 'Thé', famille: null, stock: null, codesBarre: [] });
});

test('queries', () => {
  const realm = RealmService.getRealm();
  realm.write(() => {
    const boissons = famille('z', 'Boissons');
    article('b', 'École', { famille: boissons, codesBarre: ['761', '762'], stock: 0 });
    article('a', 'zeste', { stock: 4 });
    article('c', '100%');
  });
  // Joins the ids into one string, so that each expectation checks the order along with the
  // selection.
  const ids = (query: Iterable<{ id: string }>) => [...query].map(({ id }) => id).join('');
  const all = realm.all('Article');
  expect(ids(all.where({ libelle: contains('éC') }))).toBe('b');
  // The percent sign is matched as a plain character; as a wildcard it would find all three
  // articles.
  expect(ids(all.where({ libelle: contains('%') }))).toBe('c');
  // `c` has no stock and is found too, since a missing value is not 0.
  expect(ids(all.where({ stock: isNot(0) }))).toBe('ac');
  expect(ids(all.where({ codesBarre: holds('762') }))).toBe('b');
  expect(ids(all.where({ famille: { libelle: 'Boissons' } }))).toBe('b');
  expect(ids(all.where({ id: oneOf(['a', 'c']) }).sortBy('libelle', 'descending'))).toBe('ac');
  // `École` has to come before `zeste`, although by character code É lies after z.
  expect(ids(all.sortBy('libelle'))).toBe('cba');
  expect(all.limit(2).count()).toBe(2);
});

test('a failed transaction leaves nothing, neither here nor in the file', async () => {
  const realm = RealmService.getRealm();
  const cafe = realm.write(() => article('a', 'Café'));
  expect(() =>
    realm.write(() => {
      cafe.libelle = 'Thé';
      article('b', 'Lait');
      throw new Error('no');
    }),
  ).toThrow('no');
  // The same live object shows the old text again; the restart then proves that `Lait` isn't in
  // the file either.
  expect(cafe.libelle).toBe('Café');
  await register.restart();
  expect(RealmService.getRealm().all('Article').count()).toBe(1);
});

test('listeners hear of each commit once', () => {
  const realm = RealmService.getRealm();
  const listener = vi.fn();
  realm.all('Article').where({ actif: true }).listen(listener);
  const cafe = realm.write(() => article('a', 'Café'));
  realm.write(() => {
    cafe.actif = false;
  });
  // The second commit deletes nothing, but the article no longer fulfils `actif: true`, so for
  // this query it counts as deleted and is reported by its id.
  expect(listener.mock.calls.map(([c]) => [c.inserted.length, c.changed.length, c.deleted])).toEqual([
    [1, 0, []],
    [0, 0, ['a']],
  ]);
  realm.write(() => realm.delete(cafe));
  expect(cafe.isValid).toBe(false);
  expect(() => cafe.libelle).toThrow('deleted');
});
