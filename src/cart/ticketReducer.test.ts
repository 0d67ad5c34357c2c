/*
 * Runs lists of actions through the real ticketReducer and compares the lines, totals and other
 * fields that come out. A register is opened before the tests and closed after them, since the
 * expected amounts depend on its rounding. Carts are built by folding actions over initialState,
 * so no test depends on what another has left behind. The tables of cases hold a title, the
 * actions and only the fields that matter, which toMatchObject compares.
 */
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import type { ArticleVendu } from './ArticleVendu';
import type { Addition, TicketAction } from './TicketAction';
import { initialState } from './TicketState';
import { ticketReducer } from './ticketReducer';

/** Amounts are rounded to 0.05: the register counts in Swiss francs. */
let register: TestRegister;
beforeAll(async () => {
  // The tests wait for this register. Code directly inside a describe runs earlier, while the
  // tests are collected, so carts whose amounts matter are built inside the tests.
  register = await freshRegister();
});
afterAll(() => register.close());

/**
 * Applies the actions from left to right, each to the state that the one before it returned. The
 * index and array that reduce also passes are ignored by the reducer.
 */
const cartAfter = (...actions: TicketAction[]) => actions.reduce(ticketReducer, initialState);
/**
 * Only builds the action, so it can be used in the tables before the register is there. Fields in
 * the second argument replace the quantity of 1 and the rate of 8.1.
 */
const add = (article: ArticleVendu, more: Partial<Addition> = {}): TicketAction => ({
  type: 'ADD_ITEM',
  payload: { article, quantity: 1, tauxTva: 8.1, ...more },
});

const cafe = { id: 'cafe', prix: 10 };
/**
 * With the prixType of this article and the next, a typed price becomes the price itself. For the
 * café, whose price is fixed, a typed price gives a discount against 10 instead.
 */
const divers = { id: 'divers', prix: 0, prixType: 'ouvert' };
const menu = { id: 'menu', prix: 4.5, prixType: 'ouvert' };
/**
 * A quantity that is left out stays undefined in the option. The case with options in another
 * order relies on that being equal to 1.
 */
const avec = (article: ArticleVendu, ...options: [libelle: string, prix: number, quantite?: number][]) => ({
  ...article,
  sousArticles: options.map(([libelle, prixUnitaire, quantite]) => ({ libelle, prixUnitaire, quantite })),
});

it('counts options, line discount, VAT of each part and the global discount', () => {
  const cart = cartAfter(
    add(
      {
        id: 'burger',
        prix: 18.5,
        sousArticles: [{ articleId: 'sauce', prixUnitaire: 1.5, quantite: 2, tauxTva: 2.6 }],
      },
      { quantity: 2, remiseDirecte: 4.3 },
    ),
    add({ id: 'eau', prix: 3.33 }, { quantity: 3, tauxTva: 2.6 }),
    {
      type: 'SET_REMISE_GLOBALE',
      payload: { remiseGlobale: { type: 'pourcentage', valeur: 7, libelle: '' } },
    },
  );

  const [burger, eau] = cart.items;
  // One burger is 18.50 + 2 x 1.50 = 21.50, so two are 43.00, and 4.30 off leaves 38.70.
  expect(burger).toMatchObject({ prixUnitaire: 21.5, prixOriginal: 43, total: 38.7 });
  // The discount of 10% is spread over both parts: 33.30 holds 2.49519 of VAT at 8.1%, and the
  // sauces at 5.40 hold 0.13684 at 2.6%.
  expect(burger!.montantTva).toBeCloseTo(2.63203, 5);
  // 3 x 3.33 is 9.99, which rounds to 10.00, and the VAT below is taken from the rounded amount.
  expect(eau!.total).toBe(10);
  expect(eau!.montantTva).toBeCloseTo(0.25341, 5);
  // 48.70 less 7% is 45.291, rounded to 45.30; the discount is the difference between the two
  // rounded totals, 3.40.
  expect(cart).toMatchObject({ subtotal: 48.7, total: 45.3, montantRemise: 3.4, hasReductions: true });
  // The letters follow the rates from low to high, not the order of the lines: the burger at 8.1
  // was added first and still gets B.
  expect([...cart.tauxTvaMapping]).toEqual([
    [2.6, 'A'],
    [8.1, 'B'],
  ]);
});

describe('an addition', () => {
  // What is expected of one line. The discount is for the whole line, not for a unit: two cafés
  // typed at 8 give (10 - 8) x 2 = 4, and at 12 they give -4, a surcharge.
  const line = (quantity: number, remise: number, total: number) => ({ quantity, remise, total });

  it.each<[title: string, actions: TicketAction[], lines: object[]]>([
    ['joins the same article', [add(cafe), add(cafe)], [line(2, 0, 20)]],
    ['below the price is a discount', [add(cafe, { customPrice: 8, quantity: 2 })], [line(2, 4, 16)]],
    [
      'above the price stands alone too',
      [add(cafe), add(cafe, { customPrice: 12, quantity: 2 })],
      [line(1, 0, 10), line(2, -4, 24)],
    ],
    [
      'at another discount stands alone, else a smaller quantity would cost the average of both',
      [
        add(cafe, { customPrice: 0 }),
        add(cafe, { customPrice: 9 }),
        add(cafe, { customPrice: 9, quantity: 2 }),
      ],
      [line(1, 10, 0), line(3, 3, 27)],
    ],
    [
      'at another rate stands alone',
      [add(cafe), add(cafe, { tauxTva: 2.6 })],
      [line(1, 0, 10), line(1, 0, 10)],
    ],
    [
      'at a price that has changed since stands alone',
      [add(cafe), add({ ...cafe, prix: 11 })],
      [line(1, 0, 10), line(1, 0, 11)],
    ],
    [
      'at one typed price is one line',
      [add(divers, { customPrice: 5 }), add(divers, { customPrice: 5 })],
      [line(2, 0, 10)],
    ],
    [
      'at two typed prices is two lines',
      [add(divers, { customPrice: 5 }), add(divers, { customPrice: 6 })],
      [line(1, 0, 5), line(1, 0, 6)],
    ],
    ['at a typed price forgets the stored one', [add(menu, { customPrice: 3 })], [line(1, 0, 3)]],
    [
      'at a typed price has its options in it',
      [add(avec(menu, ['SAUCE', 1.5]), { customPrice: 10, quantity: 2 })],
      [{ ...line(2, 0, 20), prixUnitaireBase: 8.5 }],
    ],
    [
      'at a typed price below that of its options costs that, without a discount that the next would replace',
      [add(avec(divers, ['SAUCE', 4.5]), { customPrice: 3, quantity: 2 })],
      [line(2, 0, 6)],
    ],
    ['at a negative price is a refund', [add(divers, { customPrice: -5, quantity: 2 })], [line(2, 0, -10)]],
    [
      'with the same options in another order joins',
      [add(avec(cafe, ['LAIT', 1], ['SUCRE', 0, 2])), add(avec(cafe, ['SUCRE', 0, 2], ['LAIT', 1, 1]))],
      [line(2, 0, 22)],
    ],
    [
      'with an option of the same name at another price stands alone',
      [add(avec(cafe, ['LAIT', 1])), add(avec(cafe, ['LAIT', 2]))],
      [line(1, 0, 11), line(1, 0, 12)],
    ],
    [
      'never joins a line that has a note',
      [
        add(cafe),
        { type: 'SET_ITEM_NOTE', payload: { articleId: 'cafe', tauxTva: 8.1, note: 'Sans sucre' } },
        add(cafe),
        add(cafe),
      ],
      [line(1, 0, 10), line(2, 0, 20)],
    ],
    [
      'of a discounted line at a typed price keeps that price',
      // As the panel brings a line of 3 x 3.00 back with its discount.
      [add({ ...menu, prix: 3 }, { quantity: 3, customPrice: 3, prixOriginalLibre: 3, remiseDirecte: 1 })],
      [line(3, 1, 8)],
    ],
  ])('%s', (_, actions, lines) => {
    // Fields that a case leaves out are not compared, but the number of lines and their order are,
    // so a line that wrongly joins or stands alone fails.
    expect(cartAfter(...actions).items).toMatchObject(lines);
  });
});

describe('a new quantity', () => {
  // The third value is the new quantity, and null as the line means that none may remain. Three
  // cafés with 6 off become two with 6 x 2 / 3 = 4 off, hence 16. The line that starts at quantity
  // 0 must give amounts of 0, not the NaN of a division by zero.
  it.each<[title: string, addition: TicketAction, quantity: number, line: object | null]>([
    ['scales the discount', add(cafe, { quantity: 3, remiseDirecte: 6 }), 2, { remise: 4, total: 16 }],
    ['keeps a typed price', add(menu, { customPrice: 3 }), 2, { remise: 0, total: 6 }],
    [
      'keeps a typed price with paid options',
      add(avec(menu, ['SAUCE', 1.5]), { customPrice: 3 }),
      2,
      { total: 6 },
    ],
    [
      'leaves a line free that was rounded up and given away',
      add({ id: 'bonbon', prix: 0.33 }, { remiseDirecte: 0.35 }),
      2,
      { total: 0, montantTva: 0 },
    ],
    ['starts from nothing', add({ id: 'eau', prix: 0 }, { quantity: 0 }), 2, { total: 0, montantTva: 0 }],
    ['of 0 removes the line', add(cafe), 0, null],
    ['below 0 removes the line', add(cafe), -1, null],
  ])('%s', (_, addition, quantity, line) => {
    const cart = cartAfter(addition);
    // The id is made when the line is added, so it has to be read from the cart.
    const { itemId, article } = cart.items[0]!;
    const { items, total } = ticketReducer(cart, {
      type: 'UPDATE_QUANTITY',
      payload: { itemId, articleId: article.id, quantity },
    });
    expect(items).toMatchObject(line ? [{ quantity, ...line }] : []);
    // With a single line and no global discount, the cart's total equals the line's, or 0 once the
    // line is gone.
    expect(total).toBe(items[0]?.total ?? 0);
  });

  it('costs the same whatever the quantities in between', () => {
    // Both changes describe the line by 0.65, the discount it was added with, and the second must
    // still find it after the first has scaled that discount.
    const change = (quantity: number): TicketAction => ({
      type: 'UPDATE_QUANTITY',
      payload: { articleId: 'pain', quantity, tauxTva: 8.1, remise: 0.65 },
    });
    const twelve = add({ id: 'pain', prix: 1.1 }, { quantity: 12, remiseDirecte: 0.65 });
    // Six of twelve keep half the discount: 6.60 - 0.325 = 6.275, which rounds to 6.30.
    expect(cartAfter(twelve, change(1), change(6)).total).toBe(6.3);
  });

  it('of one line leaves the other lines of its article alone', () => {
    // The change of course between the additions keeps the two cafés on separate lines.
    const cart = cartAfter(add(cafe), { type: 'SET_NIVEAU_COURANT', payload: { niveau: 1 } }, add(cafe));
    const payload = { itemId: cart.items[1]!.itemId, articleId: 'cafe', quantity: 5 };
    const { items } = ticketReducer(cart, { type: 'UPDATE_QUANTITY', payload });
    expect(items.map(({ quantity }) => quantity)).toEqual([1, 5]);
    // The untouched line must be the same object, not just an equal one.
    expect(items[0]).toBe(cart.items[0]);
  });

  it('of a line that is not there changes nothing', () => {
    const warn = expectConsole('UPDATE_QUANTITY');
    const cart = cartAfter(add(cafe));
    const payload = { articleId: 'the', quantity: 5, tauxTva: 8.1 };
    // Compared by content, because the reducer recounts and returns a new state even when no line
    // matches.
    expect(ticketReducer(cart, { type: 'UPDATE_QUANTITY', payload }).items).toEqual(cart.items);
    expect(warn).not.toEqual([]);
  });
});

it('never takes away what is on hold', () => {
  // The line has 5 units, of which 2 are on hold. Asking for 1, or for removal, therefore stops at
  // 2 units and 20.00.
  const held = cartAfter(
    add(cafe, { quantity: 2 }),
    { type: 'SAVE_HOLD_QUANTITIES' },
    add(cafe, { quantity: 3 }),
  );
  const line = { articleId: 'cafe', tauxTva: 8.1 };
  const fewer = ticketReducer(held, { type: 'UPDATE_QUANTITY', payload: { ...line, quantity: 1 } });
  const removed = ticketReducer(held, { type: 'REMOVE_ITEM', payload: line });
  for (const { items } of [fewer, removed]) expect(items).toMatchObject([{ quantity: 2, total: 20 }]);
});

it('removes the line that is meant and no other', () => {
  const cart = cartAfter(add(cafe), add(cafe, { tauxTva: 2.6 }), add(cafe, { remiseDirecte: 1 }));
  // Each call starts from the same cart of three lines, which works because the reducer does not
  // alter the state it is given.
  const remaining = (payload: object) =>
    ticketReducer(cart, { type: 'REMOVE_ITEM', payload: { articleId: 'cafe', ...payload } }).items.map(
      ({ total, tauxTva }) => [total, tauxTva],
    );
  expect(remaining({ itemId: cart.items[0]!.itemId })).toEqual([
    [10, 2.6],
    [9, 8.1],
  ]);
  expect(remaining({ tauxTva: 8.1, remise: 1 })).toEqual([
    [10, 8.1],
    [10, 2.6],
  ]);
  // An id that matches nothing must not fall back on the description, though a line at 8.1 without
  // a discount exists.
  expect(remaining({ itemId: 'item_gone', tauxTva: 8.1 })).toHaveLength(3);
});

it('orders the lines by course', () => {
  // The café is added during course 2, but its own default of 0 wins, so it moves ahead of the
  // tartare.
  const { items } = cartAfter(
    { type: 'SET_NIVEAU_COURANT', payload: { niveau: 2 } },
    add({ id: 'tartare' }),
    add({ id: 'cafe' }, { niveauSuiteDefaut: 0 }),
    { type: 'SET_NIVEAU_COURANT', payload: { niveau: 3 } },
    add({ id: 'glace' }),
  );
  expect(items.map(({ article, niveauSuite }) => [article.id, niveauSuite])).toEqual([
    ['cafe', 0],
    ['tartare', 2],
    ['glace', 3],
  ]);
});

describe('the table', () => {
  // Built while the tests are collected, before the register is ready. It has a table, a discount
  // and a note, but no lines.
  const discounted = cartAfter(
    { type: 'SET_TABLE', payload: { tableNumber: 12 } },
    {
      type: 'SET_REMISE_GLOBALE',
      payload: { remiseGlobale: { type: 'pourcentage', valeur: 10, libelle: '' } },
    },
    { type: 'SET_NOTE', payload: { note: 'Terrasse' } },
  );

  // The table was set as the number 12, which equals the text '12'. '012' is another table,
  // because text is compared and not the numeric value.
  it.each<[tableNumber: string | number | null, note: string | null]>([
    ['12', 'Terrasse'],
    ['012', null],
    ['12A', null],
    [null, null],
  ])('%s after 12 leaves an empty cart the note %s', (tableNumber, note) => {
    const cart = ticketReducer(discounted, { type: 'SET_TABLE', payload: { tableNumber } });
    expect(cart).toMatchObject({ tableNumber, note });
    // Discount and note are kept together or dropped together.
    expect(cart.remiseGlobale === null).toBe(note === null);
  });

  it('of a cart with lines changes without touching its discount', () => {
    const cart = ticketReducer(ticketReducer(discounted, add(cafe)), {
      type: 'SET_TABLE',
      payload: { tableNumber: '7' },
    });
    // 10.00 less the 10% that was set before the café was added.
    expect(cart).toMatchObject({ tableNumber: '7', note: 'Terrasse', total: 9 });
  });
});

it('forgets everything but the table and the order type when it is cleared', () => {
  const cart = cartAfter(
    { type: 'SET_ORDER_TYPE', payload: { orderType: 'takeAway' } },
    { type: 'SET_TABLE', payload: { tableNumber: '12' } },
    add(cafe),
    { type: 'SET_NOTE', payload: { note: 'Terrasse' } },
    { type: 'CLEAR_CART' },
  );
  // Compares the whole state, so a value left over from the old cart fails the test. Only the time
  // cannot be known beforehand.
  expect(cart).toEqual({
    ...initialState,
    orderType: 'takeAway',
    tableNumber: '12',
    lastUpdated: expect.any(String),
  });
});

it('leaves the state as it is for an action that it does not know', () => {
  const cart = cartAfter(add(cafe));
  // Every plain object inherits a toString, so a lookup of handlers by name could find one by
  // mistake. The very same state must come back.
  expect(ticketReducer(cart, { type: 'toString' } as never)).toBe(cart);
});

it.each(['6', null])(
  'a course that was begun at a table ends with it, whoever comes next (table %s)',
  (next) => {
    const cart = cartAfter(
      { type: 'SET_TABLE', payload: { tableNumber: '5' } },
      { type: 'SET_NIVEAU_COURANT', payload: { niveau: 1 } },
      { type: 'SET_TABLE', payload: { tableNumber: next } },
      add(cafe),
    );
    // The new line takes the current course, which shows that the change of table put it back from
    // 1 to 0.
    expect(cart.items[0]).toMatchObject({ niveauSuite: 0 });
  },
);
