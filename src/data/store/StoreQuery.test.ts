/*
 * Runs queries against a register filled with two families and four articles, and checks which
 * records come back and in which order. The table of cases reads each result in five ways, which
 * must agree. The other two tests cover names that the schema doesn't know and the query plans,
 * the latter by watching the SQL that the store hands to its memory.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { RealmService } from '../RealmService';
import { above, atLeast, atMost, below, both, contains, holds, isNot, oneOf } from './conditions';
import type { Query } from './ObjectStore';
import type { RegisterStore } from './RegisterStore';

let register: TestRegister;
/**
 * Months count from 0, so day(4) is 4 May 2024, at midnight local time.
 */
const day = (number: number) => new Date(2024, 4, number);

beforeAll(async () => {
  register = await freshRegister();
  const realm = RealmService.getRealm();
  realm.write(() => {
    const [vins, desserts] = ['Vins', 'Desserts'].map((libelle) =>
      realm.create('Famille', { id: libelle, libelle, centresProduction: [libelle, 'bar'] }),
    );
    // The price also gives the day of creation: e and u share price 2 and so 2 May, which the
    // cases about equals need. Being spread last, more can replace a default, as u does with
    // actif.
    const add = (id: string, libelle: string, prix: number, more = {}) =>
      realm.create('Article', {
        id,
        libelle,
        prix,
        prixType: 'unique',
        typeArticle: 'normal',
        actif: true,
        dateCreation: day(prix),
        ...more,
      });
    // Two codes that begin with 76 but aren't 76, where u has exactly that, so holds must compare
    // whole entries.
    add('z', 'Zeste', 1, { stock: 0, famille: desserts, codesBarre: ['761', '762'] });
    add('e', 'Éclair', 2, { stock: 5, famille: desserts, code: '' });
    add('u', 'eau', 2, { actif: false, codesBarre: ['76'] });
    // The percent sign and the underscore are wildcards of LIKE in SQL; taken as such they would
    // match the other names too.
    add('v', '100% Vin_rouge', 4, { stock: 0, famille: vins, code: 'V' });
  });
});
afterAll(() => register.close());

type Articles = Query<'Article'>;
const famille = (id: string) => RealmService.getRealm().find('Famille', id)!;

// Each case gives the expected ids, joined in order. For the second order among equals, z costs 1,
// then e and u cost 2 and go downwards by name, Éclair before eau, and v costs 4, which makes
// zeuv. Limit counts after all conditions, even later ones: limit(1) followed by price 4 gives v,
// not an empty result.
test.each<[string, (all: Articles) => Articles, string]>([
  ['equality', (all) => all.where({ prix: 2, actif: true }), 'e'],
  ['a missing value', (all) => all.where({ stock: null }), 'u'],
  ['a date', (all) => all.where({ dateCreation: day(4) }), 'v'],
  ['not 0, where missing is not 0 either', (all) => all.where({ stock: isNot(0) }), 'eu'],
  ['not missing', (all) => all.where({ stock: isNot(null) }), 'zev'],
  ['above', (all) => all.where({ prix: above(2) }), 'v'],
  ['at least, of dates', (all) => all.where({ dateCreation: atLeast(day(2)) }), 'euv'],
  ['a range', (all) => all.where({ prix: both(atLeast(2), below(4)) }), 'eu'],
  ['at most, where missing is no number', (all) => all.where({ stock: atMost(5) }), 'zev'],
  ['one of', (all) => all.where({ id: oneOf(['v', 'e', 'x']) }), 'ev'],
  ['one of, missing included', (all) => all.where({ stock: oneOf([5, null]) }), 'eu'],
  ['one of none', (all) => all.where({ id: oneOf([]) }), ''],
  [
    'one of a hundred thousand',
    (all) => all.where({ id: oneOf([...Array(100_000).keys(), 'u'].map(String)) }),
    'u',
  ],
  ['one of the records', (all) => all.where({ famille: oneOf([famille('Vins'), null]) }), 'uv'],
  ['contains, case-blind for every letter', (all) => all.where({ libelle: contains('éCL') }), 'e'],
  ['contains, accent-exact', (all) => all.where({ libelle: contains('ecl') }), ''],
  ['contains a percent sign', (all) => all.where({ libelle: contains('%') }), 'v'],
  ['contains an underscore', (all) => all.where({ libelle: contains('_') }), 'v'],
  ['contains in a missing text', (all) => all.where({ code: contains('') }), 'ev'],
  ['a list that holds this text', (all) => all.where({ codesBarre: holds('76') }), 'u'],
  ['a linked record', (all) => all.where({ famille: famille('Desserts') }), 'ze'],
  ['not this linked record', (all) => all.where({ famille: isNot(famille('Desserts')) }), 'uv'],
  [
    'through a link',
    (all) => all.where({ famille: { libelle: contains('vin'), centresProduction: holds('bar') } }),
    'v',
  ],
  ['several calls must all hold', (all) => all.where({ prix: 2 }).where({ actif: false }), 'u'],
  ['any of these', (all) => all.whereAny([{ prix: 1 }, { code: 'V', actif: true }]), 'zv'],
  ['any of none', (all) => all.whereAny([]), ''],
  ['any of these, and this', (all) => all.whereAny([{ prix: 1 }, { prix: 2 }]).where({ actif: true }), 'ze'],
  ['a text that looks like SQL', (all) => all.where({ code: `' OR 1=1 --` }), ''],
  ['names sorted as people read them', (all) => all.sortBy('libelle'), 'vuez'],
  ['equals in order of creation, also downwards', (all) => all.sortBy('prix', 'descending'), 'veuz'],
  ['a second order among equals', (all) => all.sortBy('prix').sortBy('libelle', 'descending'), 'zeuv'],
  ['the first two', (all) => all.sortBy('prix').limit(2), 'ze'],
  ['a limit that a later condition precedes', (all) => all.limit(1).where({ prix: 4 }), 'v'],
])('finds by %s', async (_, narrow, expected) => {
  const query = narrow(RealmService.getRealm().all('Article'));
  expect([...query].map(({ id }) => id).join('')).toBe(expected);
  // Ids have one letter, so the length of the expected text is the count and its first letter the
  // first id; for the empty text both sides of that are undefined.
  expect(query.count()).toBe(expected.length);
  expect(query.exists()).toBe(expected !== '');
  expect(query.first()?.id).toBe(expected[0]);
  expect((await query.ids()).join('')).toBe(expected);
});

test('names come from the schema, and an undefined value is no condition', () => {
  const all = RealmService.getRealm().all('Article');
  // Names can't be bound like values in SQL, so one that isn't in the schema has to be refused
  // before it gets into the text.
  expect(() => all.where({ '1=1 OR "prix"': 1 } as never)).toThrow("doesn't exist");
  expect(() => all.sortBy('prix; DROP TABLE "Article"' as never)).toThrow();
  // Null asks for missing values; undefined is refused, so that a forgotten value doesn't silently
  // widen the result.
  expect(() => all.where({ code: undefined })).toThrow('undefined');
  expect(() => RealmService.getRealm().all('sqlite_schema' as never)).toThrow();
});

test('what few records have is looked up: nobody goes through years of them for it', () => {
  const realm = RealmService.getRealm() as RegisterStore;
  const rows = vi.spyOn(realm.memory, 'rows');
  const found = [
    realm.all('SuiviTicket').where({ dateModification: atLeast(day(1)), contenu: contains('order') }),
    realm.all('TpeLog').where({ timestamp: below(day(1)) }),
    realm
      .all('Ticket')
      .where({ commentaire: isNot(null), dateCreation: both(atLeast(day(1)), below(day(9))) })
      .sortBy('dateCreation', 'descending')
      .limit(50),
    realm.all('Ticket').where({ termine: 0 }),
    realm.all('RecuCB').where({ paymentSolutionReference: '4711' }),
    realm.all('SessionCaisse').where({ statut: 'ouverte' }),
  ].map((query) => query.toArray());
  expect(found.flat()).toEqual([]);
  // Copied, so that neither restoring the spy nor the EXPLAIN calls below change the list.
  const asked = [...rows.mock.calls];
  rows.mockRestore();
  // The plan must search an index whose name goes on with something other than dateCreation. A
  // full scan fails, and so does picking tickets by their days and then testing each comment.
  for (const [sql, values] of asked)
    expect(String(realm.memory.rows(`EXPLAIN QUERY PLAN ${sql}`, values))).toMatch(
      /SEARCH \w+ USING INDEX \w+ by (?!dateCreation)/,
    );
});
