import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { CashierPreloadService } from '../../src/data/preload/CashierPreloadService';
import { RealmService } from '../../src/data/RealmService';
import { freshRegister, type TestRegister } from '../../src/testing/freshRegister';
import { fillRestaurant } from './fillRestaurant';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(() => register.close());

test('the menu is whole: nothing is warned of, and no barcode or table is there twice', async () => {
  const warned = vi.spyOn(console, 'warn');
  await fillRestaurant();
  expect(warned).not.toHaveBeenCalled();
  expect(CashierPreloadService.isDataPreloaded()).toBe(true);

  const realm = RealmService.getRealm();
  const codes = [
    ...realm
      .all('Article')
      .toArray()
      .flatMap((article) => article.codesBarre),
    ...realm
      .all('ElementPlan')
      .where({ type: 'table' })
      .toArray()
      .map((table) => table.codeTable),
  ];
  expect(codes.length).toBeGreaterThan(50);
  expect(new Set(codes).size).toBe(codes.length);
});
