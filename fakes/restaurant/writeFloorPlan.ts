/*
 * Writes the rooms of the restaurant and what stands in them, from plain tuples to one `Salle`
 * record per room and one `ElementPlan` per table or piece of decor. The elements refer to their
 * room by an id made just before. Nothing is looked up first, so a second run would add a second
 * set of rooms.
 */
import { generateUUID } from '../../src/data/generateUUID';
import type { ObjectStore } from '../../src/data/store/ObjectStore';

/**
 * Position and size in the units of the room's own `largeur` and `hauteur`; x plus width and y
 * plus height stay within them.
 */
type Place = readonly [x: number, y: number, largeur: number, hauteur: number];
/**
 * The codes are the ones that the visits and the open tables of the sales refer to, so a table
 * renamed here has to be renamed there.
 */
type Table = readonly [codeTable: string, couverts: number, forme: 'rond' | 'carre', ...place: Place];
type Decor = readonly [icone: string, ...place: Place];
type Salle = {
  readonly nom: string;
  readonly largeur: number;
  readonly hauteur: number;
  readonly tables: readonly Table[];
  readonly decor: readonly Decor[];
};

const SALLES: readonly Salle[] = [
  {
    nom: 'Salle',
    largeur: 40,
    hauteur: 30,
    tables: [
      ['1', 2, 'rond', 2, 6, 4, 4],
      ['2', 2, 'rond', 2, 12, 4, 4],
      ['3', 2, 'rond', 2, 18, 4, 4],
      ['4', 4, 'carre', 9, 6, 5, 5],
      ['5', 4, 'carre', 9, 13, 5, 5],
      ['6', 4, 'carre', 9, 20, 5, 5],
      ['7', 6, 'carre', 17, 6, 8, 5],
      ['8', 6, 'carre', 17, 13, 8, 5],
      ['9', 4, 'carre', 18, 20, 5, 5],
      ['10', 4, 'rond', 28, 6, 5, 5],
      ['11', 4, 'rond', 28, 13, 5, 5],
      ['12', 2, 'rond', 35, 7, 4, 4],
      ['13', 2, 'rond', 35, 14, 4, 4],
      ['14', 10, 'carre', 27, 21, 12, 5],
    ],
    decor: [
      ['bar', 1, 0, 16, 3],
      ['passe', 22, 0, 6, 2],
      ['cuisine', 29, 0, 10, 3],
      ['porte', 17, 28, 5, 2],
      ['plante', 1, 26, 3, 3],
      ['cheminee', 8, 27, 5, 3],
      ['wc', 36, 27, 3, 3],
    ],
  },
  {
    nom: 'Terrasse',
    largeur: 40,
    hauteur: 22,
    tables: [
      ...(['T1', 'T2', 'T3', 'T4', 'T5'] as const).map(
        (code, i): Table => [code, 4, 'rond', 2 + i * 7.5, 3, 5, 5],
      ),
      ['T6', 4, 'carre', 2, 12, 5, 5],
      ['T7', 4, 'carre', 10, 12, 5, 5],
      ['T8', 8, 'carre', 18, 12, 10, 5],
      ['T9', 2, 'carre', 32, 12, 4, 4],
    ],
    decor: [
      ['parasol', 8, 8, 3, 3],
      ['parasol', 28, 9, 3, 3],
      ['arbre', 36, 18, 4, 4],
      ['plante', 0, 19, 3, 3],
      ['porte', 17, 20, 5, 2],
    ],
  },
  {
    nom: 'Carnotzet',
    largeur: 24,
    hauteur: 16,
    tables: [
      ['C1', 6, 'carre', 2, 4, 8, 4],
      ['C2', 6, 'carre', 13, 4, 8, 4],
      ['C3', 12, 'carre', 2, 11, 19, 4],
    ],
    decor: [
      ['escalier', 0, 0, 4, 3],
      ['banquette', 6, 1, 16, 2],
    ],
  },
];

/** Runs inside the caller's write transaction. */
export function writeFloorPlan(realm: ObjectStore): void {
  const dateCreation = new Date();
  // Takes the two lists out, so that only name and size go into the room's record. The index
  // becomes its order: Salle 0, Terrasse 1, Carnotzet 2.
  for (const [ordre, { tables, decor, ...salle }] of SALLES.entries()) {
    const salleId = generateUUID();
    realm.create('Salle', { id: salleId, ...salle, ordre, actif: true, dateCreation });
    // The order of the spread matters: `type` and `forme` are defaults that an element may
    // replace, which is how decor stops being a table, while position and size come after it and
    // always win. Rounding x down serves the terrace, where steps of 7.5 put T2 at 9.5, stored as
    // 9.
    const add = (element: object, [x, y, largeur, hauteur]: Place, place: number) =>
      realm.create('ElementPlan', {
        id: generateUUID(),
        salleId,
        type: 'table',
        forme: 'carre',
        ...element,
        x: Math.floor(x),
        y,
        largeur,
        hauteur,
        ordre: place,
        dateCreation,
      });
    for (const [place, [icone, ...at]] of decor.entries()) add({ type: 'decor', icone }, at, place);
    // Tables are numbered on from the decor, so no two elements of a room share a place: in the
    // Salle the decor has 0 to 6 and the tables 7 to 20.
    for (const [place, [codeTable, couverts, forme, ...at]] of tables.entries())
      add({ codeTable, couverts, forme }, at, decor.length + place);
  }
}
