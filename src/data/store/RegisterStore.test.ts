/*
 * Checks the store's promises on a register made anew for each test and reached through
 * `RealmService`. Tests change records inside `realm.write` and then look at live records, at
 * fresh queries, or at both. Many read through `everywhere`, which restarts the register and
 * compares, so that a value held in memory but not in the file is noticed. A restart replaces
 * `realm`, so whatever is read after it has to be looked up through that variable again.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { RealmService } from '../RealmService';
import type { Article } from '../records';
import type { ObjectStore } from './ObjectStore';
import type { NewRecord } from './Stored';

let register: TestRegister;
let realm: ObjectStore;
beforeEach(async () => {
  register = await freshRegister();
  realm = RealmService.getRealm();
});
afterEach(() => register.close());

async function restart() {
  await register.restart();
  realm = RealmService.getRealm();
}

/**
 * The 123 milliseconds are there on purpose: a date stored in whole seconds would not come back
 * equal.
 */
const morning = new Date('2024-05-17T06:30:00.123Z');

const newArticle = (id: string, more: Partial<NewRecord<'Article'>> = {}): NewRecord<'Article'> => ({
  id,
  libelle: id,
  prix: 3.5,
  prixType: 'unique',
  typeArticle: 'normal',
  actif: true,
  dateCreation: morning,
  ...more,
});
const newFamille = (id: string, more: Partial<NewRecord<'Famille'>> = {}) => ({
  id,
  libelle: id,
  centresProduction: [],
  ...more,
});
const addArticle = (id: string, more?: Partial<NewRecord<'Article'>>) =>
  realm.write(() => realm.create('Article', newArticle(id, more)));
const ids = (records: Iterable<{ id: unknown }>) => [...records].map(({ id }) => id);

/** What is in memory and what a restart finds in the file; the two must agree. */
async function everywhere<V>(read: () => V): Promise<V> {
  // `read` runs twice, before and after the restart, so it must start from `realm` and answer with
  // plain values. A record kept from before would belong to the store that was closed.
  const here = read();
  await restart();
  expect(read()).toEqual(here);
  return here;
}

test('every kind of value comes back as it was given', async () => {
  realm.write(() => {
    const famille = realm.create('Famille', newFamille('Vins'));
    const options = ['rouge', 'blanc'].map((id) =>
      realm.create('GroupeOptions', {
        id,
        libelle: id,
        choixMin: 0,
        choixMax: 1,
        forcerPrix: false,
        actif: true,
        dateCreation: morning,
      }),
    );
    realm.create('TypeBouton', { id: 7, libelle: '', actif: false, dateCreation: new Date(-1) });
    // The values lie at the edges: quotes and SQL inside a text, a sum that is
    // 0.30000000000000004, the smallest integer that a number holds exactly, and lists that name
    // the same element twice.
    realm.create(
      'Article',
      newArticle('a', {
        libelle: `L'été "à 100%" 🍷; DROP TABLE "Article"`,
        prix: 0.1 + 0.2,
        prixEmporte: 5,
        stock: -9_007_199_254_740_991,
        famille,
        codesBarre: ['761', '', '761'],
        groupesOptions: [options[1]!, options[0]!, options[1]!],
      }),
    );
  });

  // The link and the list lead to live records, so they are turned into a name and ids before the
  // comparison. Spreading copies the other members.
  const seen = await everywhere(() => {
    const { famille, groupesOptions, ...article } = realm.find('Article', 'a')!;
    return {
      ...article,
      famille: famille!.libelle,
      groupesOptions: ids(groupesOptions),
      type: { ...realm.find('TypeBouton', 7) },
    };
  });
  // The options were created as "rouge", "blanc" but listed as 1, 0, 1, so the list must keep its
  // own order and its duplicate. A price that was not given reads as null.
  expect(seen).toMatchObject({
    libelle: `L'été "à 100%" 🍷; DROP TABLE "Article"`,
    prix: 0.1 + 0.2,
    prixEmporte: 5,
    prixSurPlace: null,
    stock: -9_007_199_254_740_991,
    actif: true,
    dateCreation: morning,
    famille: 'Vins',
    sousFamille: null,
    codesBarre: ['761', '', '761'],
    groupesOptions: ['blanc', 'rouge', 'blanc'],
    type: { id: 7, actif: false, dateCreation: new Date(-1) },
  });
});

test('characters that SQLite would not give back are left out from the start', async () => {
  // Half of a surrogate pair becomes U+FFFD, a zero character is dropped, and so is a byte order
  // mark at the start, which a `TextDecoder` would swallow.
  const given = { libelle: `half ${'🍷'.slice(0, 1)} end`, code: 'zero\0byte', image: '\uFEFFmark' };
  const { libelle, code, image } = addArticle('a', given);
  // Checked before any restart: the record must not show a text that the file would later give
  // back differently.
  expect([libelle, code, image]).toEqual(['half \uFFFD end', 'zerobyte', 'mark']);
  expect(await everywhere(() => ({ ...realm.find('Article', 'a') }))).toMatchObject({ libelle, code, image });
});

test('the natural order is the order of creation, whatever happens later', async () => {
  for (const id of ['c', 'a', 'b', 'd']) addArticle(id);
  // An update leaves "c" in its place, while "a", deleted and made again under the same id, goes
  // to the end: c, a, b, d becomes c, b, d, a.
  realm.write(() => {
    realm.createOrUpdate('Article', { id: 'c', libelle: 'new' });
    realm.delete(realm.find('Article', 'a')!);
    realm.createOrUpdate('Article', newArticle('a'));
  });
  expect(await everywhere(() => ids(realm.all('Article')))).toEqual(['c', 'b', 'd', 'a']);
});

test('create or update changes only the members given, and needs all of them for a new record', () => {
  addArticle('a', { code: '1', codesBarre: ['761'] });
  // `undefined` counts as not given, so the code stays "1". The null in the next write does empty
  // it.
  const updated = realm.write(() => realm.createOrUpdate('Article', { id: 'a', prix: 4, code: undefined }));
  expect(updated).toMatchObject({ prix: 4, code: '1', codesBarre: ['761'] });
  realm.write(() => realm.createOrUpdate('Article', { id: 'a', code: null, codesBarre: [] }));
  expect(updated).toMatchObject({ prix: 4, code: null, codesBarre: [] });
  // There is no "b" yet, so this is a creation, and the error names a required member that was not
  // given.
  expect(() => realm.write(() => realm.createOrUpdate('Article', { id: 'b', prix: 4 }))).toThrow(
    'Article.libelle',
  );
});

// Each mistake is made inside a transaction that has already changed something valid. Some would
// slip through a loose check: the text "761" can be iterated like a list, and 1 passes for true.
// An asynchronous function returns at its first `await`, so its later work would fall outside the
// transaction.
test.each<[string, (article: Article) => unknown]>([
  ['an id that exists', () => realm.create('Article', newArticle('a'))],
  [
    'a missing required value',
    () => realm.create('Article', { ...newArticle('b'), libelle: undefined as never }),
  ],
  ['a required value emptied', (a) => Object.assign(a, { libelle: null })],
  ['text for a number', (a) => Object.assign(a, { prix: '4' })],
  ['NaN', (a) => Object.assign(a, { prix: Number.NaN })],
  ['infinity', (a) => Object.assign(a, { prix: Number.POSITIVE_INFINITY })],
  ['a fraction for an integer', (a) => Object.assign(a, { stock: 1.5 })],
  ['a number for a text', (a) => Object.assign(a, { libelle: 4 })],
  ['a number for a boolean', (a) => Object.assign(a, { actif: 1 })],
  ['an invalid date', (a) => Object.assign(a, { dateCreation: new Date('?') })],
  ['a text for a date', (a) => Object.assign(a, { dateCreation: '2024-01-01' })],
  ['a record of another type', (a) => Object.assign(a, { famille: a })],
  ['a plain object for a record', (a) => Object.assign(a, { famille: { id: 'f' } })],
  ['a text for a list', (a) => Object.assign(a, { codesBarre: '761' })],
  ['another id', (a) => Object.assign(a, { id: 'b' })],
  ['a field that no article has', (a) => Object.assign(a, { couleur: 'red' })],
  [
    'a deleted record',
    (a) => {
      // Made and deleted in the same transaction, so the variable still holds an object, but there
      // is no record left to link to.
      const famille = realm.create('Famille', newFamille('f'));
      realm.delete(famille);
      a.famille = famille;
    },
  ],
  ['a transaction in a transaction', () => realm.write(() => {})],
  ['an asynchronous transaction', async () => {}],
])('refuses %s, and stores nothing of its transaction', async (_, mistake) => {
  const article = addArticle('a', { stock: 1 });
  expect(() =>
    realm.write(() => {
      // A valid change made first: if only the mistake were refused, the stock would stay at 2.
      article.stock = 2;
      return mistake(article);
    }),
  ).toThrow();
  expect(article.stock).toBe(1);
  expect(ids(realm.all('Article'))).toEqual(['a']);
  expect(realm.all('Famille').count()).toBe(0);
  // A refused transaction must not block the next one. "b" has no stock, hence the null beside the
  // 1 that was restored.
  addArticle('b');
  expect(
    await everywhere(() =>
      realm
        .all('Article')
        .toArray()
        .map(({ stock }) => stock),
    ),
  ).toEqual([1, null]);
});

test('records change only inside a transaction', () => {
  const article = addArticle('a');
  expect(() => {
    article.prix = 4;
  }).toThrow('write transaction');
  expect(() => realm.create('Article', newArticle('b'))).toThrow('write transaction');
  expect(() => realm.delete(article)).toThrow('write transaction');
  expect(article.prix).toBe(3.5);
});

test('records are live, inside a transaction and after it', () => {
  const first = addArticle('a', { codesBarre: ['1'] });
  // The same record reached in three ways, by creating, finding and listing it. A change through
  // one must show in the others.
  const again = realm.find('Article', 'a')!;
  const [listed] = realm.all('Article');
  realm.write(() => {
    first.prix = 4;
    first.codesBarre = ['1', '2'];
    expect(again).toMatchObject({ prix: 4, codesBarre: ['1', '2'] });
    // A query inside the transaction already finds what that transaction has changed, though
    // nothing is committed yet.
    expect(realm.all('Article').where({ prix: 4 }).count()).toBe(1);
  });
  expect(listed).toMatchObject({ prix: 4, codesBarre: ['1', '2'] });
});

test('an exception undoes everything, the live records included', async () => {
  const kept = addArticle('kept', { codesBarre: ['1'] });
  const gone = addArticle('gone');
  // Carried out of the failing transaction, to see what becomes of a record whose creation was
  // undone.
  let created: Article | undefined;
  const failing = () =>
    realm.write(() => {
      kept.prix = 4;
      kept.codesBarre = [];
      realm.delete(gone);
      created = realm.create('Article', newArticle('new'));
      throw new Error('changed my mind');
    });
  expect(failing).toThrow('changed my mind');
  expect(kept).toMatchObject({ prix: 3.5, codesBarre: ['1'] });
  expect(gone.isValid).toBe(true);
  expect(created!.isValid).toBe(false);
  // The record of the undone transaction must not come to life as another one.
  addArticle('later');
  expect(created!.isValid).toBe(false);
  // "gone" stands between the others again, so undoing the deletion gave it back its old place in
  // the order of creation.
  expect(await everywhere(() => ids(realm.all('Article')))).toEqual(['kept', 'gone', 'later']);
});

test('a deleted record leaves every link and list, and does not come back with its id', async () => {
  // Called twice, so that the second profile has the id of the deleted one.
  const profil = () =>
    realm.create('ProfilTaxe', {
      id: 'p',
      nom: '',
      description: '',
      actif: true,
      ordre: 1,
      dateCreation: morning,
      dateModification: morning,
    });
  const before = realm.write(() => {
    const old = profil();
    realm.create('Famille', newFamille('f', { profilTaxe: old }));
    return old;
  });
  realm.write(() => realm.delete(before));
  expect(before.isValid).toBe(false);
  // Reading a member of a deleted record throws; it does not answer with the last known value.
  expect(() => before.nom).toThrow('deleted');
  realm.write(profil);
  expect(before.isValid).toBe(false);
  // The link was emptied by the deletion. Were it kept by id, the family would now lead to the new
  // "p".
  expect(await everywhere(() => realm.find('Famille', 'f')!.profilTaxe)).toBeNull();

  const screen = { ecranVisible: true, idMenuKiosk: '', ordre: 1, couleur: '', dateCreation: morning };
  realm.write(() => {
    const boutons = ['1', '2', '3'].map((id) =>
      realm.create('BoutonEcran', {
        id,
        idEcranMenuKiosk: 'e',
        ordre: 1,
        libelleBouton: id,
        visibiliteBouton: true,
        couleur: '',
        typeBouton: 1,
        dateCreation: morning,
      }),
    );
    realm.create('Ecran', { id: 'e', nomEcran: '', ...screen, boutons });
    realm.delete(boutons[1]!);
    // A list with a gap takes new elements like any other.
    const ecran = realm.find('Ecran', 'e')!;
    // Deleting "2" has left 1 and 3, and adding the first button once more gives 1, 3, 1.
    ecran.boutons = [...ecran.boutons, boutons[0]!];
  });
  expect(await everywhere(() => ids(realm.find('Ecran', 'e')!.boutons))).toEqual(['1', '3', '1']);
});

test('a record deleted first thing after a start does not turn into the next one made', async () => {
  addArticle('old');
  await restart();
  // Looked up after the restart, as the deletion is to be the first write of the new store. If the
  // next record's number came from the rows that are left, "new" would get the number of "old",
  // and this object would show it.
  const old = realm.find('Article', 'old')!;
  realm.write(() => realm.delete(old));
  addArticle('new');
  expect(old.isValid).toBe(false);
});

test('a record can be listed, spread and printed like the plain object that its type promises', () => {
  const article = realm.write(() => {
    const famille = realm.create('Famille', newFamille('f'));
    return realm.create('Article', newArticle('a', { famille }));
  });
  const { id, libelle, famille } = { ...article };
  expect([id, libelle, famille!.id]).toEqual(['a', 'a', 'f']);
  // "code" was never given and yet stands third, so the keys don't depend on the values passed to
  // `create`.
  expect(Object.keys(article).slice(0, 3)).toEqual(['id', 'libelle', 'code']);
  // A link is printed as the id of its record, not as the record itself, which keeps the text
  // short and free of circles.
  expect(JSON.parse(JSON.stringify(article))).toMatchObject({
    famille: 'f',
    dateCreation: morning.toISOString(),
  });
});

test('a transaction too large for one message is still one transaction', async () => {
  const text = 'x'.repeat(20_000);
  const fill = (end: () => void) =>
    realm.write(() => {
      // 300 images of 20,000 characters make 6,000,000, while `Outbox` sends a piece as soon as it
      // holds 2,000,000.
      for (let i = 0; i < 300; i++) realm.create('Article', newArticle(`${i}`, { image: text }));
      end();
    });
  expect(() =>
    fill(() => {
      throw new Error('no');
    }),
  ).toThrow('no');
  expect(await everywhere(() => realm.all('Article').count())).toBe(0);
  // The same ids once more: `create` would refuse them if anything of the failed attempt had
  // stayed.
  fill(() => {});
  expect(await everywhere(() => realm.all('Article').count())).toBe(300);
});

test('lists that are read ahead show what is stored, also what changes after that', () => {
  realm.write(() => {
    const groupe = { choixMin: 0, choixMax: 1, forcerPrix: false, actif: true, dateCreation: morning };
    const options = ['a', 'b', 'c'].map((id) =>
      realm.create('GroupeOptions', { ...groupe, id, libelle: id }),
    );
    // Listed against the order of creation, and "y" gets no list at all: reading ahead must keep
    // the first and show the second as empty.
    realm.create('Article', newArticle('x', { groupesOptions: [options[2]!, options[0]!] }));
    realm.create('Article', newArticle('y'));
    realm.create('Article', newArticle('z', { groupesOptions: [options[1]!, options[2]!] }));
  });
  const articles = realm.all('Article').readAhead('groupesOptions').toArray();
  // Goes through the records' lists anew at each call, so the second call shows whether what was
  // read ahead has followed the deletion.
  const groupes = () => articles.map(({ groupesOptions }) => ids(groupesOptions).join());
  expect(groupes()).toEqual(['c,a', '', 'b,c']);
  realm.write(() => realm.delete(realm.find('GroupeOptions', 'c')!));
  expect(groupes()).toEqual(['a', '', 'b']);
});
