/**
 * Describes the restaurant's day as kinds of visits, each with its usual number, its hours, the
 * size of the party and what the guests may take. `planDay` turns each kind into moments of
 * payment, and `fillCart` turns its courses into a cart. A course's name must be one that
 * `findOrders` knows, or the sale throws.
 */
type Course = {
  /** A screen, a folder or an article of the register. */
  readonly from: string;
  /** How many of the guests take one. */
  readonly share: number;
};

export type Visit = {
  /** On an ordinary day. */
  readonly count: number;
  /**
   * In decimal hours, so 11.75 is 11:45. Keep them between `OPENS` and `CLOSES` of the day's
   * sales, 7.5 and 22.5, because `planDay` places a visit by its share of that span.
   */
  readonly hours: readonly [first: number, last: number];
  /**
   * Both ends can occur; the number is drawn once per visit and holds for all its courses.
   */
  readonly guests: readonly [least: number, most: number];
  readonly takesAway?: boolean;
  /** The tables where they may sit; none for who stands at the bar. */
  readonly tables?: readonly string[];
  /**
   * The first course matters most: it is ordered once when chance gives nobody anything, so that
   * no cart stays empty.
   */
  readonly courses: readonly Course[];
};

const SALLE = ['4', '5', '1', '7', '2', '10', '6', '11', '9', '3', '8', '12', '13', '14'];
/**
 * Order counts, since `pick` favours the front: of these nine, T1 gets about 25% of the draws and
 * T8 about 7%. The codes must match those of the floor plan.
 */
const TERRASSE = ['T1', 'T2', 'T6', 'T3', 'T7', 'T4', 'T5', 'T9', 'T8'];

/** Who comes during a day, and what they have. */
export const VISITS: readonly Visit[] = [
  {
    count: 8,
    hours: [7.5, 11],
    guests: [1, 2],
    courses: [
      { from: 'Chaud', share: 1 },
      { from: 'Croissant', share: 0.4 },
    ],
  },
  {
    count: 9,
    hours: [11.75, 13.5],
    guests: [1, 4],
    tables: [...SALLE, ...TERRASSE],
    courses: [
      { from: 'Sans alcool', share: 0.8 },
      { from: 'Midi', share: 1 },
      { from: 'Pizzas', share: 0.2 },
      { from: 'Espresso', share: 0.6 },
    ],
  },
  {
    count: 4,
    hours: [11.5, 20.5],
    guests: [1, 3],
    takesAway: true,
    courses: [
      { from: 'Pizzas', share: 0.8 },
      { from: 'Burgers', share: 0.3 },
      { from: 'Cola bouteille 33 cl', share: 0.4 },
    ],
  },
  {
    count: 5,
    hours: [14, 17],
    guests: [1, 3],
    tables: TERRASSE,
    courses: [
      { from: 'Chaud', share: 0.6 },
      { from: 'Glaces', share: 0.5 },
      { from: 'Desserts', share: 0.3 },
      { from: 'Sans alcool', share: 0.4 },
    ],
  },
  {
    count: 5,
    hours: [17, 19],
    guests: [2, 5],
    tables: TERRASSE,
    courses: [
      { from: 'Bières', share: 0.6 },
      { from: 'Apéritifs', share: 0.4 },
      { from: 'Planchette valaisanne', share: 0.2 },
    ],
  },
  {
    count: 9,
    hours: [19, 22],
    guests: [2, 6],
    tables: [...SALLE, 'C1', 'C2', 'C3'],
    courses: [
      { from: 'Apéritifs', share: 0.3 },
      { from: 'Eau minérale 1 l', share: 0.35 },
      { from: 'Entrées', share: 0.45 },
      { from: 'Viandes', share: 0.4 },
      { from: 'Poissons', share: 0.25 },
      { from: 'Fromage', share: 0.2 },
      { from: 'Pâtes & risotti', share: 0.2 },
      { from: 'Rouges', share: 0.15 },
      { from: 'Blancs', share: 0.15 },
      { from: 'Au verre', share: 0.2 },
      { from: 'Desserts', share: 0.4 },
      { from: 'Espresso', share: 0.5 },
      { from: 'Digestifs', share: 0.12 },
    ],
  },
  {
    count: 2,
    hours: [8, 11],
    guests: [1, 2],
    courses: [
      { from: 'Chambre double', share: 0.7 },
      { from: 'Petit-déjeuner', share: 1 },
      { from: 'Taxe de séjour', share: 1 },
      { from: 'Boutique', share: 0.4 },
    ],
  },
];
