/*
 * Checks which tiles come out of a configuration in a given situation, and in what order. Each row
 * of the table writes tiles as a string of ids, which goes through the real parser before the
 * tiles are built, so both steps are tested together.
 */
import { expect, it } from 'vitest';
import { buildVisibleShortcuts } from './buildVisibleShortcuts';
import { parseRailConfig } from './parseRailConfig';
import type { RailContext } from './RailContext';

/**
 * The baseline: an empty cart without a table, and nothing optional available except takeaway.
 * Each case overrides only what it is about.
 */
const quiet: RailContext = {
  hasPending: false,
  hasItems: false,
  hasAmount: false,
  hasTable: false,
  takeawayEnabled: true,
  orderType: 'dineIn',
  cashSessionVisible: false,
  floorPlanAvailable: false,
  catalogEditAvailable: false,
};
/**
 * The only discount that exists in these tests, so `r2` stands for one that was deleted.
 */
const happyHour = { id: 'r1', libelle: 'Happy hour', type: 'pourcentage', valeur: 20 };

// Columns: title, configured ids, changes to the baseline, and the ids expected in order. An empty
// last column means that no tile shows.
it.each<[title: string, tiles: string, context: Partial<RailContext>, shown: string]>([
  ['hides what has no use now', 'search print_note manual_discount r1', {}, 'search'],
  [
    'shows it when it has one',
    'print_note manual_discount r1 search',
    { hasPending: true, hasItems: true, hasAmount: true },
    'print_note manual_discount r1 search',
  ],
  ['takes nothing off what is given back', 'manual_discount r1', { hasItems: true }, ''],
  ['splits a bill only at a table', 'separate_note', { hasPending: true, hasItems: true }, ''],
  [
    'adds the cash session at the end',
    'search ticket_note',
    { cashSessionVisible: true },
    'search ticket_note cash_session',
  ],
  [
    'leaves the cash session where it was put',
    'cash_session search',
    { cashSessionVisible: true },
    'cash_session search',
  ],
  ['shows a repeated tile once', 'search ticket_note search', {}, 'search ticket_note'],
  ['drops a discount that is gone', 'r2 search', { hasItems: true, hasAmount: true }, 'search'],
  ['hides the order type where nothing is taken away', 'toggle_order_type', { takeawayEnabled: false }, ''],
])('%s', (_, tiles, context, shown) => {
  // An `r` followed by a digit becomes a discount entry and anything else a system action: `search
  // r1` gives one of each.
  const entries = tiles
    .split(' ')
    .map((id) => (/^r\d/.test(id) ? { type: 'remise', remiseId: id } : { type: 'system', action: id }));
  const shortcuts = buildVisibleShortcuts(
    parseRailConfig(JSON.stringify(entries)),
    new Map([[happyHour.id, happyHour]]),
    { ...quiet, ...context },
  );
  // Maps the tiles back to the same notation, so order and repetition are compared in one string.
  expect(shortcuts.map((tile) => (tile.kind === 'system' ? tile.action : tile.remiseId)).join(' ')).toBe(
    shown,
  );
});

it('keeps the floor plan closed while a table is open', () => {
  const tile = (hasTable: boolean) =>
    buildVisibleShortcuts([{ type: 'system', action: 'floor_plan' }], new Map(), {
      ...quiet,
      floorPlanAvailable: true,
      hasTable,
    });
  // The tile is present in both cases; only `disabled` changes.
  expect([tile(false), tile(true)]).toMatchObject([[{ disabled: false }], [{ disabled: true }]]);
});
