// @vitest-environment jsdom
import { act, cleanup, fireEvent, render } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { RealmService } from '../../data/RealmService';
import { MultiCaisseSyncService } from '../../mesh/MultiCaisseSyncService';
import { AroundScreen } from '../../testing/AroundScreen';
import { addWaitingOrder } from '../../testing/addWaitingOrder';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { OpenTablesList } from './OpenTablesList';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(async () => {
  // The list goes before the register is closed, so that nothing on screen still reads from a
  // closed store.
  cleanup();
  // The locks live in a service that the tests share, so one left behind would show up in the next
  // test.
  MultiCaisseSyncService.lockedTables.clear();
  await register.close();
});

test('the table that was left alone longest comes first; one that is held elsewhere can’t be pressed', () => {
  const minutesAgo = (minutes: number) => new Date(Date.now() - minutes * 60_000);
  const onTablePress = vi.fn();
  const { container } = render(<OpenTablesList showTimeElapsed onTablePress={onTablePress} />, {
    wrapper: AroundScreen,
  });
  // textContent joins the label and the time without a space: "Table 7" and "30 min" read "Table
  // 730 min".
  const chips = () => [...container.querySelectorAll('button')].map(({ textContent }) => textContent);
  expect(container.textContent).toContain('Aucune table ouverte');

  let seven = '';
  act(() => {
    addWaitingOrder('4', 1, minutesAgo(90));
    addWaitingOrder('4', 1, minutesAgo(5));
    seven = addWaitingOrder('7', 1, minutesAgo(30));
    addWaitingOrder('t4', 1, minutesAgo(1));
    // No table, a blank one and the word "null" must not give a chip.
    for (const none of [null, '  ', 'null']) addWaitingOrder(none, 1);
  });
  // Table 4 has orders of 90 and 5 minutes ago. The newer one counts, so it stands behind table 7
  // with its 30 minutes.
  expect(chips()).toEqual(['Table 730 min', 'Table 4 ×25 min', 'Table t41 min']);

  const realm = RealmService.getRealm();
  const dateModification = new Date();
  // A change just now sends table 7 from the first place to the last.
  act(() => void realm.write(() => realm.createOrUpdate('Ticket', { id: seven, dateModification })));
  // The lock is put straight into the map, so the event has to be sent by hand as well.
  MultiCaisseSyncService.lockedTables.set('4', { deviceId: 'bar', deviceName: 'Bar', acquiredAt: 0 });
  act(() => MultiCaisseSyncService._emit('tableLockChange', { locked: null }));
  expect(chips()).toEqual(['Table 4 ×2Bar', 'Table t41 min', 'Table 7< 1 min']);
  // All three are pressed, but the held table 4 is disabled and stays silent.
  for (const chip of container.querySelectorAll('button')) fireEvent.click(chip);
  expect(onTablePress.mock.calls).toEqual([['t4'], ['7']]);
});
