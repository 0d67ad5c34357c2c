/*
 * Checks what listeners to a query hear of each commit, on a fresh register for every test.
 * `follow` turns each call of a listener into a short text in `heard`; `hears` empties that list,
 * runs one transaction and returns the texts. This works because listeners are called before
 * `realm.write` returns.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { expectConsole } from '../../testing/expectConsole';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { RealmService } from '../RealmService';
import type { Famille } from '../records';
import type { ObjectStore, Query } from './ObjectStore';

let register: TestRegister;
let realm: ObjectStore;
let heard: string[];

beforeEach(async () => {
  register = await freshRegister();
  realm = RealmService.getRealm();
  heard = [];
});
afterEach(() => {
  vi.restoreAllMocks();
  return register.close();
});

const famille = (id: string, niveauSuiteDefaut?: number) =>
  realm.create('Famille', { id, libelle: id, centresProduction: [], niveauSuiteDefaut });
const sousFamille = (id: string, of: Famille | null) =>
  realm.create('SousFamille', { id, libelle: id, famille: of, tvaFixe: false });

/** Notes what is heard as "name +inserted ~changed -deleted". */
function follow(query: Query<'Famille'> | Query<'SousFamille'>, name = '') {
  return (query as Query<'Famille'>).listen(({ inserted, changed, deleted }) => {
    const ids = (records: readonly { id: string }[]) => records.map(({ id }) => id).join('');
    heard.push(`${name}+${ids(inserted)}~${ids(changed)}-${deleted.join('')}`);
  });
}

function hears(work: () => void): string[] {
  heard = [];
  realm.write(work);
  return heard;
}

test('a listener hears of each commit once, with what changed in the end', () => {
  const end = follow(realm.all('Famille'));
  expect(hears(() => ['a', 'b', 'c'].map((id) => famille(id)))).toEqual(['+abc~-']);
  const [a, b, c] = realm.all('Famille').toArray();
  // Changed twice, a is heard once; b is only deleted, d only inserted, and e, which came and
  // went, not at all.
  expect(
    hears(() => {
      a!.libelle = 'new';
      a!.centresProduction = ['bar'];
      b!.libelle = 'new';
      realm.delete(b!);
      famille('d').libelle = 'new';
      realm.delete(famille('e'));
    }),
  ).toEqual(['+d~a-b']);
  // c already has this name, and writing the same value counts as no change.
  expect(hears(() => Object.assign(c!, { libelle: 'c' }))).toEqual([]);
  expect(() =>
    hears(() => {
      famille('f');
      throw new Error('no');
    }),
  ).toThrow('no');
  // `hears` emptied the list before the throw, so nothing was told of the undone transaction.
  expect(heard).toEqual([]);
  expect(hears(() => realm.deleteAll('Famille'))).toEqual(['+~-acd']);
  end();
  expect(hears(() => famille('g'))).toEqual([]);
});

test('records come into a followed set and leave it', () => {
  const [a, b] = realm.write(() => [famille('a', 1), famille('b', 2)]);
  follow(realm.all('Famille').where({ niveauSuiteDefaut: 1 }));
  expect(hears(() => Object.assign(b!, { libelle: 'new' }))).toEqual([]);
  // Only changed in the store, b is new to this set and so heard as inserted.
  expect(hears(() => Object.assign(b!, { niveauSuiteDefaut: 1 }))).toEqual(['+b~-']);
  expect(hears(() => Object.assign(a!, { libelle: 'new' }))).toEqual(['+~a-']);
  // The record still exists; "deleted" here means that it left the set.
  expect(hears(() => Object.assign(a!, { niveauSuiteDefaut: null }))).toEqual(['+~-a']);
  expect(hears(() => realm.delete([a!, b!]))).toEqual(['+~-b']);
});

test('a followed set may depend on linked records, or on how many come first', () => {
  const [vins] = realm.write(() => {
    const both = [famille('v'), famille('w')];
    sousFamille('r', both[0]!);
    sousFamille('s', both[1]!);
    return both;
  });
  follow(realm.all('SousFamille').where({ famille: { libelle: 'v' } }), 'linked');
  follow(realm.all('Famille').sortBy('libelle').limit(1), 'first');
  // No SousFamille was written: r leaves because its famille is no longer called v. With v renamed
  // to x, w sorts first.
  expect(hears(() => Object.assign(vins!, { libelle: 'x' }))).toEqual(['linked+~-r', 'first+w~-v']);
  expect(hears(() => famille('a'))).toEqual(['first+a~-w']);
});

test('a listener may write; everybody hears of the commits in their order, before the writer goes on', () => {
  realm.all('Famille').listen(({ inserted }) => {
    if (inserted[0]?.id === 'a') realm.write(() => famille('b'));
    heard.push('wrote');
  });
  follow(realm.all('Famille'));
  // The first listener writes b before noting 'wrote'. That inner commit first lets the second
  // listener hear of a, then tells both of b; only then does the outer call go on.
  expect(hears(() => famille('a'))).toEqual(['+a~-', 'wrote', '+b~-', 'wrote']);
});

test('a failing listener harms neither the writer nor the others', () => {
  const log = expectConsole('A listener to Famille failed');
  realm.all('Famille').listen(() => {
    throw new Error('broken');
  });
  follow(realm.all('Famille'));
  // The broken listener was added first, so the second one is heard only if the round goes on
  // after the error.
  expect(hears(() => famille('a'))).toEqual(['+a~-']);
  expect(log).toHaveLength(1);
});
