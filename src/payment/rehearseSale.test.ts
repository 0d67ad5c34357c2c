import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { RealmService } from '../data/RealmService';
import { platform } from '../platform/platform';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { rehearseSale } from './rehearseSale';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(() => register.close());

test('a rehearsal goes as far as a sale, but neither the disk nor a screen hears of it', () => {
  const realm = RealmService.getRealm();
  const create = vi.spyOn(realm, 'create');
  const write = vi.spyOn(platform.database, 'write');
  const told = vi.fn();
  const end = realm.all('Ticket').listen(told);
  rehearseSale();
  end();
  expect(create.mock.calls.map(([type]) => type)).toEqual([
    'Ticket',
    'LigneTicket',
    'SousArticle',
    'PaiementTicket',
  ]);
  expect([write, told].map(({ mock }) => mock.calls.length)).toEqual([0, 0]);
  expect(realm.all('Ticket').count()).toBe(0);
});
