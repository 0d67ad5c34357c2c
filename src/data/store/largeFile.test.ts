import { describe, vi } from 'vitest';

// Every file counts as a large one, of which the page keeps next to nothing.
vi.mock('./largeFile', () => ({
  isLarge: () => true,
  KEPT_AT_MOST: 4 * 65536,
  PART_AT_MOST: 100,
  LOG_AT_MOST: 2 ** 40,
  LOG_IN_ANY_CASE: 2 ** 40,
}));

describe('a database that is fetched in pieces', async () => {
  await import('./RegisterStore.test');
});
describe('its queries', async () => {
  await import('./StoreQuery.test');
});
describe('its listeners', async () => {
  await import('./Followers.test');
});
describe('its upgrades', async () => {
  await import('./updateShape.test');
});
describe('its faults', async () => {
  await import('./faults.test');
});
describe('its rebuilds', async () => {
  await import('./rebuild.test');
});
