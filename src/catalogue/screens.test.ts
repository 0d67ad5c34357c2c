/*
 * Checks how buttons and screens keep their order and what a deletion takes along, each test on a
 * register of its own. Records go straight into the realm with chosen ids and places, the services
 * then act on them, and `places` and `stamped` read back the outcome. A button's level is its
 * screen together with its parent, where parent '0' is the top of the screen.
 */
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { RealmService } from '../data/RealmService';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { BoutonEcranService } from './BoutonEcranService';
import { EcranService } from './EcranService';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(() => register.close());

/**
 * Asks for the realm on each call: `beforeEach` makes a new register, and a realm kept from an
 * earlier test would belong to a closed one.
 */
const realm = () => RealmService.getRealm();

/** Folders stand for buttons of any kind. */
function addButton(id: string, ordre: number, parentId = '0', ecranId = 'e'): void {
  const bouton = BoutonEcranService.buildSubScreenPayload({
    ...{ ecranId, parentId, ordre },
    ...{ libelle: id, couleur: '#000000' },
  });
  // `id` stands after the spread so that the test's own id is the one stored; parent links and
  // expectations rely on it.
  realm().write(() => realm().create('BoutonEcran', { ...bouton, id }));
}
function addEcran(id: string, ordre: number): void {
  const ecran = EcranService.buildEcranPayload({ nomEcran: id, couleur: '#000000' });
  realm().write(() => realm().create('Ecran', { ...ecran, id, ordre }));
}
const places = (type: 'BoutonEcran' | 'Ecran') =>
  Object.fromEntries(Array.from(realm().all(type).sortBy('id'), ({ id, ordre }) => [id, ordre]));
/**
 * Neither helper above stores a `dateModification`, so an id listed here was stamped by the
 * service under test.
 */
const stamped = (type: 'BoutonEcran' | 'Ecran') =>
  Array.from(realm().all(type).sortBy('id'))
    .filter(({ dateModification }) => dateModification)
    .map(({ id }) => id);

describe('buttons that change places', () => {
  it('take each other’s, and number the whole level when both have the same', () => {
    for (const [id, ordre] of [
      ['EAU', 0],
      ['BIERE', 0],
      ['CAFE', 0],
      ['THE', 5],
    ] as const)
      addButton(id, ordre);
    BoutonEcranService.swapOrdre('EAU', 'BIERE');
    // The level is first numbered BIERE 0, CAFE 1, EAU 2, THE 3, then EAU and BIERE exchange 2 and
    // 0.
    expect(places('BoutonEcran')).toEqual({ BIERE: 2, CAFE: 1, EAU: 0, THE: 3 });
    // CAFE and THE were renumbered too, but only the two that were asked to swap carry a stamp.
    expect(stamped('BoutonEcran')).toEqual(['BIERE', 'EAU']);
    // The places differ now, 0 and 3, so they are simply exchanged.
    BoutonEcranService.swapOrdre('EAU', 'THE');
    expect(places('BoutonEcran')).toEqual({ BIERE: 2, CAFE: 1, EAU: 3, THE: 0 });
  });

  it('must stand on one level', () => {
    addButton('a', 0);
    addButton('inside', 0, 'a');
    addButton('elsewhere', 0, '0', 'other');
    // One lies in the folder `a`, one on another screen, and one does not exist: the same error
    // answers all three.
    for (const other of ['inside', 'elsewhere', 'gone'])
      expect(() => BoutonEcranService.swapOrdre('a', other)).toThrow('swap_incompatible');
  });
});

it('screens of the same place are numbered when they swap; only those that move are written', () => {
  for (const [id, ordre] of [
    ['a', 0],
    ['b', 2],
    ['c', 2],
  ] as const)
    addEcran(id, ordre);
  EcranService.swapOrdre('b', 'c');
  // Numbering gives a 0, b 1, c 2, and the swap b 2, c 1. As b already had 2, c alone is written.
  expect(places('Ecran')).toEqual({ a: 0, b: 2, c: 1 });
  expect(stamped('Ecran')).toEqual(['c']);
  expect(() => EcranService.swapOrdre('a', 'a')).toThrow('swap_incompatible');
});

it('new buttons stand behind the last one of their level', () => {
  expect(BoutonEcranService.getNextOrdre('e')).toBe(0);
  // The highest place counts, not the number of buttons or the latest one: after 7 and 0 comes 8.
  addButton('a', 7);
  addButton('b', 0);
  const article = (id: string) => ({
    ...{ id, libelle: 'Café', prix: 1, prixType: 'unique', typeArticle: 'normal', actif: true },
    dateCreation: new Date(),
  });
  realm().write(() => ['x', 'y'].map((id) => realm().create('Article', article(id))));
  // The unknown id is skipped and uses up no place, so y follows x directly.
  const ids = BoutonEcranService.createArticleButtons({
    ...{ ecranId: 'e', articleIds: ['x', 'gone', 'y'], couleur: '#2D4469' },
  });
  expect(ids.map((id) => realm().find('BoutonEcran', id))).toMatchObject([
    { idArticle: 'x', ordre: 8, libelleBouton: 'CAFÉ', idParent: '0' },
    { idArticle: 'y', ordre: 9 },
  ]);
  expect(BoutonEcranService.getNextOrdre('e', 'a')).toBe(0);
});

describe('a deletion', () => {
  beforeEach(() => {
    for (const [id, parent] of [
      ['a', '0'],
      ['a1', 'a'],
      ['a2', 'a'],
      ['a11', 'a1'],
      ['b', '0'],
    ] as const)
      addButton(id, 0, parent);
  });

  it('takes along what lies in a folder, and ends where folders hold each other', () => {
    // What lies deeper comes before the folder that holds it.
    expect(BoutonEcranService.collectDescendantIds('a')).toEqual(['a11', 'a2', 'a1']);
    // Closes a ring: a holds a1, a1 holds a11, and a11 now holds a.
    realm().write(() => {
      realm().find('BoutonEcran', 'a')!.idParent = 'a11';
    });
    // The ring leads back to a, which is not counted among its own descendants.
    expect(BoutonEcranService.countDescendants('a')).toBe(3);
    // From a1 the ring leads over a11 to a and on to a2, so b alone is left.
    BoutonEcranService.deleteButtonsCascade(['a1']);
    expect(Object.keys(places('BoutonEcran'))).toEqual(['b']);
  });

  it('of a screen leaves no button, not even one whose folder is gone', () => {
    addEcran('e', 0);
    addButton('stray', 0, 'gone');
    addButton('other', 0, '0', 'f');
    // `stray` can't be reached from the top of the screen, yet it is listed, ahead of those that
    // can.
    expect(EcranService.listBoutonIds('e')).toEqual(['stray', 'a11', 'a2', 'a1', 'a', 'b']);
    EcranService.deleteEcranCascade('e');
    expect([places('Ecran'), places('BoutonEcran')]).toEqual([{}, { other: 0 }]);
  });
});
