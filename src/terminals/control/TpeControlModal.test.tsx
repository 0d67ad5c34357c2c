// @vitest-environment jsdom

import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ownNetwork } from '../../../fakes/ownNetwork';
import { startPinPad } from '../../../fakes/pin_pad/startPinPad';
import { playWorldlineTerminal } from '../../../fakes/worldline_terminal/playWorldlineTerminal';
import { ModePaiementService } from '../../payment_modes/ModePaiementService';
import { platform } from '../../platform/platform';
import { AroundScreen } from '../../testing/AroundScreen';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { writeSettings } from '../../testing/writeSettings';
import { TpeBalanceService } from '../closing/TpeBalanceService';
import { NexiOpiService } from '../NexiOpiService';
import { WorldlineTimService } from '../WorldlineTimService';
import { TerminalDetails } from './TerminalDetails';
import { TpeControlModal } from './TpeControlModal';

let register: TestRegister;
/**
 * The start of an address: the register takes `.1` of it, and the Nexi test puts its pin pad at
 * `.2`.
 */
const network = ownNetwork();
/**
 * Stands in for `onStatusChange`. All tests share it, so it is cleared before each one.
 */
const heard = vi.fn();

beforeEach(async () => {
  register = await freshRegister({ own: { network: `${network}.1` } });
  // Only these are faked, so `setImmediate` stays real, and the first test counts on that. The
  // faked clock also moves along with real time, and the tests push it further where a timeout has
  // to pass.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'], shouldAdvanceTime: true });
  heard.mockClear();
});
afterEach(async () => {
  cleanup();
  // Back before the drivers are disposed, so that a timeout in there would run out without anybody
  // advancing a clock.
  vi.useRealTimers();
  vi.restoreAllMocks();
  await WorldlineTimService.dispose();
  await NexiOpiService.dispose();
  await register.close();
});

/**
 * Renders the dialog and answers `show`, which renders the same mounted dialog again with another
 * `visible`. The hook's state thus outlives the hiding, and the tests can tell what is kept from
 * what is cleared.
 */
const open = (tpeModel?: string) => {
  const dialog = (visible: boolean) => (
    <TpeControlModal visible={visible} onClose={() => {}} tpeModel={tpeModel} onStatusChange={heard} />
  );
  const { rerender } = render(dialog(true), { wrapper: AroundScreen });
  return { show: (visible: boolean) => rerender(dialog(visible)) };
};
const tap = (name: string) => fireEvent.click(findButton(name));
/** The dialog waits for the terminal, and nobody here waits as long. */
const find = (text: string | RegExp) =>
  vi.waitFor(async () => {
    // Each try moves the faked clock on by 200 ms before it looks, so that waits within the code
    // come to their end.
    await vi.advanceTimersByTimeAsync(200);
    return screen.getByText(text);
  }, 15_000);

test('a Worldline terminal is activated, watched, closed, and switched off when it hangs', async () => {
  const terminal = playWorldlineTerminal();
  platform.worldlineTim = terminal.sdk;
  writeSettings({ tim_terminal_id: '12345678' });
  const { show } = open();
  await find('Déconnecté');
  // A closing needs a terminal that is on, whatever else is idle.
  expect(findButton('Balance').disabled).toBe(true);
  tap('Activer');
  await find('Terminal activé');
  screen.getByText('Prêt');
  expect(heard).toHaveBeenLastCalledWith('pret');
  expect(screen.getByText(/^Transaction :/).textContent).toBe('Transaction : Prêt pour paiement (IDLE)');
  screen.getByText('12345678');

  terminal.emit('WorldlineTim_terminalStatusChanged', { displayContent: 'Bonjour' });
  await find('Bonjour');
  // Hiding ends the listening but keeps the last text of the terminal, so it is there again
  // without a new event.
  show(false);
  show(true);
  await find('Bonjour');

  // No printer: the closing counts all the same.
  tap('Balance');
  await find('Aucune imprimante de caisse configurée');
  await find('Déconnecté');

  tap('Activer');
  await find('Prêt');
  // From here on a closing never ends, and switching off fails once a closing has been called.
  terminal.before.balance = () => new Promise(() => {});
  terminal.before.deactivate = () =>
    terminal.calls.includes('balance') ? Promise.reject(new Error('busy')) : undefined;
  // The first closing of this test is still in the list. If it stayed, the wait for 'balance'
  // below would be over at once, and `deactivate` would fail too early.
  terminal.calls.length = 0;
  tap('Balance');
  await vi.waitFor(() => expect(terminal.calls).toContain('balance'));
  // While a closing takes its usual time it can't be interrupted; the button opens only after the
  // 20 seconds that pass next.
  expect(findButton('Désactiver').disabled).toBe(true);
  await vi.advanceTimersByTimeAsync(20_000);
  // One real turn of the event loop, in which what the timer set off can still run before the
  // button is pressed.
  await new Promise((resolve) => setImmediate(resolve));
  tap('Désactiver');
  await find(/désactivé pendant l'opération/);
  await find('Terminal désactivé');
  // `deactivate` was refused as busy, so the connection had to be dropped instead.
  expect(terminal.calls.at(-1)).toBe('dispose');
  expect(findButton('Activer').disabled).toBe(false);
});

test('a terminal that can’t be reached is given up, also by a closing begun elsewhere, and found again', async () => {
  const terminal = playWorldlineTerminal();
  platform.worldlineTim = terminal.sdk;
  writeSettings({ tim_terminal_id: '12345678' });
  terminal.before.connect = () => new Promise(() => {});
  // Begun past the dialog, whose own `busy` therefore stays null. Only `isInUse` in the reading
  // tells it that something runs.
  const closing = TpeBalanceService.runBalanceAndPersistAndPrint();
  await vi.waitFor(() => expect(terminal.calls).toContain('connect'));
  open();
  // Disconnected, and yet the button to switch off is there, as the terminal is in use.
  await find('Déconnecté');
  tap('Désactiver');
  await find('Terminal désactivé');
  // The closing that hung on `connect` must settle with a failure, not stay open for good.
  expect(await closing).toMatchObject({ success: false });

  tap('Activer');
  // As long as the dialog waits for a connection before it gives up.
  await vi.advanceTimersByTimeAsync(90_000);
  await find('Le terminal ne répond pas.');
  // The terminal can be reached again. The next attempt succeeds only if the one given up no
  // longer stands in its way.
  delete terminal.before.connect;
  tap('Activer');
  await find('Terminal activé');
});

test('a Nexi terminal prints its last receipt again and names its brands', async () => {
  const pad = await startPinPad({ host: `${network}.2` });
  writeSettings({
    tpe_model: 'nexi_opi',
    ...pad.settings(),
  });
  await ModePaiementService.createModePaiement({
    libelle: 'Carte',
    type: 'carte',
    tpeEnabled: true,
    tpeType: 'worldline_tim',
  });
  const { show } = open('nexi_opi');
  await find('Déconnecté');
  tap('Activer');
  await find('Prêt');
  // Nothing has been paid yet, so there is no receipt to repeat.
  tap('Réimprimer reçu');
  await find('Impossible de réimprimer le dernier reçu');
  tap('Marques actives');
  await find('Visa, TWINT');
  // In cents: 1250 is what the receipt below names as CHF 12.50.
  const paying = NexiOpiService.startPayment(1250);
  await find(/Présentez la carte/);
  await paying;
  await vi.waitFor(() => expect(findButton('Réimprimer reçu').disabled).toBe(false));
  tap('Réimprimer reçu');
  await find(/^CLIENT\s+CHF 12.50\s+Merci$/);
  // Unlike the live text, a receipt is gone once the dialog was hidden.
  show(false);
  show(true);
  expect(screen.queryByText(/^CLIENT/)).toBeNull();
  await pad.close();
});

test('of a terminal whose state nobody knows none is shown', async () => {
  open('yavin_local');
  // Null is passed on as it is: it means that the state can't be known, while 'inconnu' is a state
  // with a chip of its own.
  await vi.waitFor(() => expect(heard).toHaveBeenLastCalledWith(null));
  expect(screen.queryByText(/^(Déconnecté|Inconnu|Activer)$/)).toBeNull();
});

// Each row gives the status, further fields of the reading, and the text expected. 'idle' is
// looked up in capitals but shown as the driver wrote it; 'ERROR_X' has no translation and stands
// for itself; `connected` is no field with a label, so either the address fills the lines or the
// JSON does.
test.each<[Record<string, unknown> | null, object, string]>([
  [null, {}, 'Aucun detail disponible.'],
  [{ transactionStatus: 'idle' }, {}, 'Transaction : Prêt pour paiement (idle)'],
  [{ connectionStatus: 'ERROR_X' }, {}, 'Connexion : ERROR_X (ERROR_X)'],
  [{ managementStatus: null }, {}, 'Session : État inconnu (UNKNOWN)'],
  [{ connected: false }, { ipAddress: '10.0.0.9', port: '4100' }, 'IP : 10.0.0.9Port : 4100'],
  [{ connected: false }, {}, '{"connected":false}'],
])('the details of %j', (status, where, shown) => {
  // Empty strings yield no line; `where` comes last so that a row can fill them in.
  const reading = {
    state: 'pret',
    isInUse: false,
    status,
    terminalId: '',
    ipAddress: '',
    port: '',
    ...where,
  } as const;
  const { container } = render(<TerminalDetails reading={reading} />, { wrapper: AroundScreen });
  expect(container.textContent).toBe(shown);
});
