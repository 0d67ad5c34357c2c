/*
 * Checks that rehearseSale takes the whole path of storing a sale and leaves no trace, both when
 * it runs through and when it breaks off half-way. Each test gets a register of its own, and spies
 * on the realm and the database tell what was attempted and what got out.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { RealmService } from '../data/RealmService';
import { platform } from '../platform/platform';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { TicketService } from '../tickets/TicketService';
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
  // The payment is created last, so this list shows that the rehearsal got to the end of the
  // records before it was undone.
  expect(create.mock.calls.map(([type]) => type)).toEqual([
    'Ticket',
    'LigneTicket',
    'SousArticle',
    'PaiementTicket',
  ]);
  expect([write, told].map(({ mock }) => mock.calls.length)).toEqual([0, 0]);
  expect(realm.all('Ticket').count()).toBe(0);
});

test('a rehearsal that fails half-way leaves nothing, and the first sale is the first', async () => {
  const realm = RealmService.getRealm();
  const before = realm.all('Configuration').count();
  const write = vi.spyOn(platform.database, 'write');
  // Taken before the spy replaces it; calling realm.create inside the mock would call the mock
  // again.
  const { create } = realm;
  const failing = vi.spyOn(realm, 'create').mockImplementation((name, values) => {
    if (name === 'PaiementTicket') throw new Error('out of memory');
    return create.call(realm, name, values) as never;
  });
  // Only the rehearsal's own symbol is swallowed, so a real error must reach the caller.
  expect(rehearseSale).toThrow('out of memory');
  failing.mockRestore();
  expect(write).not.toHaveBeenCalled();
  expect([realm.all('LigneTicket').count(), realm.all('Configuration').count()]).toEqual([0, before]);
  const id = await TicketService.saveTicket({ codecaisse: 1, termine: 1 });
  // The rehearsal must not have used up a ticket number either.
  expect(realm.find('Ticket', id)!.numero).toBe('01-0001');
});
