// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { RealmService } from '../../data/RealmService';
import { AroundScreen } from '../../testing/AroundScreen';
import { addPrinter } from '../../testing/addPrinter';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { getDeviceCode } from '../cloud/deviceCode';
import { AfterRestore } from './AfterRestore';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(async () => {
  // The screen is unmounted before the register that it reads from closes.
  cleanup();
  await register.close();
});

test('the operator reads what is missing, and says whose printers hang here now', async () => {
  const realm = RealmService.getRealm();
  // Two printers belong to other registers, one to nobody and one to this device; only the first
  // two owners may lead to a question.
  const owners = { bar: 'LIVING11', caisse: 'STOLEN22', wifi: null, usb: await getDeviceCode() };
  for (const [id, ownerDeviceId] of Object.entries(owners))
    addPrinter(id, { host: '127.0.0.1', port: 1 }, { ownerDeviceId });
  const restored = { success: true, metadata: null, restoredSettings: 0 } as const;
  render(<AfterRestore restored={{ ...restored, date: '2024-05-01T10:00:00Z', missing: { Ticket: 1 } }} />, {
    wrapper: AroundScreen,
  });
  // 10:00 UTC has to read 12:00, which needs a time zone two hours ahead on that day. The `s` flag
  // lets the pattern run across the blank line between the two sentences.
  await screen.findByText(/01\/05\/2024 12:00 restaurée.*Tickets \(1\)/s);
  fireEvent.click(screen.getByText('OK'));
  await screen.findByText(/autre caisse : bar\./);
  // A no leads on to the next owner.
  fireEvent.click(screen.getByText('Non'));
  await screen.findByText(/autre caisse : caisse\./);
  fireEvent.click(screen.getByText('Oui, elle la remplace'));
  // It goes by the code of the one that it replaces, which all others know.
  const ownerOf = (id: string) => realm.find('Imprimante', id)!.ownerDeviceId;
  // The dialog doesn't wait for the takeover, so the test polls until the usb printer has changed
  // hands. The printers of the refused owner and of nobody stay as they were.
  await waitFor(() => expect(ownerOf('usb')).toBe('STOLEN22'));
  expect([await getDeviceCode(), ownerOf('caisse'), ownerOf('bar'), ownerOf('wifi')]).toEqual([
    'STOLEN22',
    'STOLEN22',
    'LIVING11',
    null,
  ]);
});
