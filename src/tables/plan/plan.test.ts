/*
 * Checks the way from a room and its elements to rectangles in pixels, and from a drop point to
 * the action it asks for. The numbers rest on one scale: an area of 632 by 432 less 16 on each
 * side leaves 600 by 400, which is 20 pixels a unit for a room of 30 by 20.
 */
import { expect, test } from 'vitest';
import { classerDepot, resoudreCible } from './depot';
import type { ElementVue } from './ElementVue';
import type { EtatTable } from './EtatTable';
import { recadrerElement } from './geometry';
import { placerElements } from './placerElements';

const SALLE = { id: 'salle', nom: 'Salle', largeur: 30, hauteur: 20 };

/**
 * The place is x, y, width and height in plan units. The others are spread last, so they can
 * replace any default, such as the type.
 */
function element(codeTable: string | null, place: readonly number[], others: object = {}): ElementVue {
  const [x, y, largeur, hauteur] = place as [number, number, number, number];
  const look = { libelle: null, forme: 'carre', icone: null, rotation: 0, couleur: null };
  const id = codeTable ?? 'mur';
  return { id, salleId: 'salle', type: 'table', codeTable, ...look, x, y, largeur, hauteur, ...others };
}

test('a room is stretched over its area, and no table is too small for a finger', () => {
  const t1 = element('T1', [2, 2, 3, 2]);
  const elements = [t1, element('T2', [10, 2, 2, 2]), element(null, [0, 0, 1, 0], { type: 'decor' })];
  const plan = placerElements(SALLE, [...elements, { ...t1, salleId: 'cave' }], {
    largeur: 632,
    hauteur: 432,
  })!;
  expect(plan).toMatchObject({ largeur: 600, hauteur: 400 });
  // T1 is 3 * 20 = 60 wide, and its height of 40 is raised to 44. The decor's height of 0 first
  // becomes 1 unit, thus 20 pixels. The copy in the other room is absent.
  expect(plan.poses.map(({ rectangle }) => Object.values(rectangle))).toEqual([
    [40, 40, 60, 44],
    [200, 40, 44, 44],
    [0, 0, 20, 20],
  ]);
  // 32 - 2 * 16 leaves no height to draw in.
  expect(placerElements(SALLE, elements, { largeur: 632, hauteur: 32 })).toBeNull();

  // Where T1 is let go after it was moved from its centre at (70, 62).
  const drop = (dx: number, dy: number) => resoudreCible(plan.poses, 'T1', { x: 70 + dx, y: 62 + dy });
  // T2 spans 200 up to but not including 244: 70 + 173 = 243 hits it, 244 misses. Without a move,
  // only the dragged table itself lies there.
  expect(drop(173, 3)).toEqual({ id: 'T2', codeTable: 'T2' });
  expect(drop(174, 3)).toBeNull();
  expect(drop(0, 0)).toBeNull();
});

// 28 + 4 passes the width of 30, so x moves back to 26. A width of 50 is cut to 30, and a height
// of 0 becomes 1.
test.each([
  [
    [28, 5, 4, 2],
    [26, 5, 4, 2],
  ],
  [
    [-3, 2, 50, 0],
    [0, 2, 30, 1],
  ],
])('what sticks out of its room at %j stands at %j', (place, expected) => {
  const { x, y, largeur, hauteur } = recadrerElement(element('T1', place), SALLE);
  expect([x, y, largeur, hauteur]).toEqual(expected);
});

test('of two tables under the finger the upper one is meant; walls are none', () => {
  const elements = [
    element('A', [0, 0, 5, 5]),
    element('B', [2, 2, 5, 5]),
    element(null, [0, 0, 9, 9], { type: 'decor' }),
  ];
  const { poses } = placerElements(SALLE, elements, { largeur: 632, hauteur: 432 })!;
  // The point lies in A (0 to 100), in B (40 to 140) and in the decor drawn above both. Dragging C
  // leaves neither table out; dragging B uncovers A.
  expect(resoudreCible(poses, 'C', { x: 50, y: 50 })?.codeTable).toBe('B');
  expect(resoudreCible(poses, 'B', { x: 50, y: 50 })?.codeTable).toBe('A');
});

test.each([
  [null, 'aucune'],
  [' t1', 'soi-meme'],
  ['T2', 'fusion'],
  ['T3', 'transfert'],
  ['T4', 'verrouillee'],
  // Its order is called so: that is what the other register holds.
  ['T5', 'verrouillee'],
])('T1 on %j: %s', (code, expected) => {
  const etat = (table: string, occupee: boolean) => ({ table, occupee }) as EtatTable;
  // Keyed by normalised code, as classerDepot looks them up, whereas the locks below go by the
  // order's spelling.
  const etats = new Map([
    ['t2', etat('T2', true)],
    ['t3', etat('T3', false)],
    ['t4', etat('T4', false)],
    ['t5', etat('t5', true)],
  ]);
  const locks = new Map([
    ['T4', 'Bar'],
    ['t5', 'Bar'],
  ]);
  const cible = code === null ? null : { id: code, codeTable: code };
  expect(classerDepot({ cible, sourceCode: 'T1', etats, locks })).toBe(expected);
});
