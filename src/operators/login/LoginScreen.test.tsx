// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { ScriptedCardReader } from '../../../device/testing/ScriptedCardReader';
import { RealmService } from '../../data/RealmService';
import { expectConsole } from '../../testing/expectConsole';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { resizeWindow } from '../../testing/resizeWindow';
import { ThemeProvider } from '../../ui/theme/ThemeProvider';
import { ToastProvider } from '../../ui/toasts/ToastProvider';
import type { Operator } from '../Operator';
import { UNREADABLE_PIN } from '../UNREADABLE_PIN';
import { UserInitializationService } from '../UserInitializationService';
import { UserService } from '../UserService';
import { LoginScreen } from './LoginScreen';

let register: TestRegister;
let cardReader: ScriptedCardReader;
/**
 * What onLoginSuccess was called with, in order.
 */
let loggedIn: Operator[];
let anne: string;
let luc: string;

// Anne's PIN has four digits and Luc's has six, because the sixth digit submits by itself while a
// shorter PIN has to be sent. The card reader goes into the register before any screen opens, so a
// test can lay cards on it later.
beforeEach(async () => {
  cardReader = new ScriptedCardReader();
  register = await freshRegister({ cardReader });
  await UserInitializationService.initializeGroupsAndPermissionsOnly();
  anne = UserService.createUser({ nom: 'Durand', prenom: 'Anne', pin: '4711' }).id;
  luc = UserService.createUser({ nom: 'Morel', prenom: 'Luc', pin: '123456' }).id;
  loggedIn = [];
});
afterEach(async () => {
  cleanup();
  await register.close();
});

async function open() {
  render(
    <ThemeProvider>
      <ToastProvider>
        <LoginScreen onLoginSuccess={(operator) => loggedIn.push(operator)} />
      </ToastProvider>
    </ThemeProvider>,
  );
  // The names may come after the first render, and a press before then would find no button.
  await screen.findByLabelText('Durand Anne');
}

const press = (label: string) => fireEvent.click(screen.getByLabelText(label));
const pressLogIn = () => fireEvent.click(screen.getByText('Se connecter'));
function typeByTouch(digits: string) {
  for (const digit of digits) press(`Chiffre ${digit}`);
}
/**
 * The keys go to the body: a test types without focusing a field first.
 */
function typeOnKeyboard(...keys: string[]) {
  for (const key of keys) fireEvent.keyDown(document.body, { key });
}
/**
 * Looks for a disabled ancestor of the button's text. The tests use it to see that the entry is
 * empty again.
 */
const canSubmit = () => !screen.getByText('Se connecter').closest('[aria-disabled=true]');
/**
 * Compares the whole list, so a second log-in or a different operator fails as well.
 */
const logInOf = (id: string) => waitFor(() => expect(loggedIn.map((operator) => operator.id)).toEqual([id]));

test('the sixth digit submits: a wrong PIN empties the entry, the right one lets in', async () => {
  await open();
  press('Morel Luc');
  typeByTouch('654321');
  await screen.findByText('PIN incorrect');
  // The entry has to be empty before the next digits, or they would be added to the wrong PIN.
  await waitFor(() => expect(canSubmit()).toBe(false));
  expect(loggedIn).toEqual([]);

  typeByTouch('123456');
  await logInOf(luc);
  expect(loggedIn[0]!.derniereConnexion!.getTime()).toBeGreaterThan(Date.now() - 5_000);
});

test('a shorter PIN needs the button, or Enter on a keyboard', async () => {
  await open();
  press('Durand Anne');
  typeByTouch('4711');
  expect(loggedIn).toEqual([]);
  pressLogIn();
  await logInOf(anne);

  loggedIn = [];
  // Anne stays selected after her log-in, so the second round can type at once when the entry is
  // empty.
  await waitFor(() => expect(canSubmit()).toBe(false));
  // Backspace takes the 2 away: 472 becomes 47, and the two ones make it 4711.
  typeOnKeyboard('4', '7', '2', 'Backspace', '1', '1', 'Enter');
  await logInOf(anne);
});

test('what counts is the record at the log-in, not the one that was listed', async () => {
  await open();
  // The list is already on screen when the PIN changes, so 4711 was right when Anne was listed and
  // is wrong now.
  UserService.updateUser(anne, { pin: '9999' });
  press('Durand Anne');
  typeByTouch('4711');
  pressLogIn();
  await screen.findByText('PIN incorrect');

  press('Durand Anne');
  typeByTouch('9999');
  // Anne is switched off after her digits are typed and before they are sent. The refusal also
  // reloads the list, which takes her name away.
  UserService.updateUser(anne, { actif: false });
  pressLogIn();
  await screen.findByText('Cet utilisateur est désactivé');
  await waitFor(() => expect(screen.queryByLabelText('Durand Anne')).toBeNull());

  // Luc is deleted while his name is still listed. The name can still be pressed, but the log-in
  // must fail and the name must go.
  UserService.deleteUser(luc);
  press('Morel Luc');
  typeByTouch('123456');
  await waitFor(() => expect(screen.queryByLabelText('Morel Luc')).toBeNull());
  expect(loggedIn).toEqual([]);
});

test('a tap is enough for an operator without a PIN, but not for one whose PIN could not be read', async () => {
  const chiara = UserService.createUser({ nom: 'Bernasconi', prenom: 'Chiara' }).id;
  // An unreadable PIN still counts as one: Enter without digits asks for the PIN and doesn't let
  // Luc in.
  UserService.updateUser(luc, { pin: UNREADABLE_PIN });
  await open();
  press('Morel Luc');
  typeOnKeyboard('Enter');
  await screen.findByText('Veuillez saisir votre PIN');
  expect(loggedIn).toEqual([]);
  press('Bernasconi Chiara');
  await logInOf(chiara);
});

test('a card lets its operator in, one card every two seconds', async () => {
  UserService.setNfcCard(anne, '04A1');
  UserService.setNfcCard(luc, '04B2');
  // Luc's card is known but he may not log in, so the message about him shows that his card was
  // read without adding a log-in.
  UserService.updateUser(luc, { actif: false });
  await open();
  await screen.findByText('NFC actif : scannez votre carte');
  await waitFor(() => expect(cardReader.isHeard).toBe(true));
  press('Durand Anne');
  // The bytes 0x04 and 0xb2 stand for the id 04B2, which was given to Luc above.
  cardReader.lay(0x04, 0xb2);
  await screen.findByText('Cet utilisateur est désactivé');
  // It disturbs nobody who is typing a PIN.
  press('Retour à la liste des utilisateurs');
  // This comes less than two seconds after Luc's card and is passed over. After the wait the same
  // card lets Anne in.
  cardReader.lay(0x04, 0xa1);
  await new Promise((resolve) => setTimeout(resolve, 2_000));
  expect(loggedIn).toEqual([]);
  cardReader.lay(0x04, 0xa1);
  await logInOf(anne);

  cleanup();
  // Closing the screen has to end the listening, and opening it again has to start it anew.
  await waitFor(() => expect(cardReader.isHeard).toBe(false));
  await open();
  await waitFor(() => expect(cardReader.isHeard).toBe(true));
  // The same card still lies there.
  cardReader.lay(0x04, 0xa1);
  // Luc's card is the proof that the reader is heard again. The single log-in shows that Anne's
  // card, laid just before, wasn't taken a second time.
  cardReader.lay(0x04, 0xb2);
  await screen.findByText('Cet utilisateur est désactivé');
  expect(loggedIn).toHaveLength(1);
});

test('without its device the register lets operators in, and hears cards once it has it back', async () => {
  // Both messages are expected here: the log-in goes through although its time can't be recorded.
  expectConsole('Realm est fermé, réinitialisation...', 'Dernière connexion non enregistrée');
  UserService.setNfcCard(luc, '04C3');
  await register.loseDevice();
  await open();
  press('Durand Anne');
  typeByTouch('4711');
  pressLogIn();
  await logInOf(anne);
  // The screen stays open while the register gets its device back, so it has to begin listening
  // without being opened again.
  await RealmService.init();
  press('Retour à la liste des utilisateurs');
  await waitFor(() => expect(cardReader.isHeard).toBe(true));
  cardReader.lay(0x04, 0xc3);
  await waitFor(() => expect(loggedIn).toHaveLength(2));
});

test('turning the tablet keeps the operator and the digits', async () => {
  resizeWindow(1024, 768);
  await open();
  press('Durand Anne');
  typeByTouch('47');
  resizeWindow(768, 1024);
  // At 768 by 1024 the entry has moved from the side panel to the bottom sheet, a dialog that
  // bears the operator's name.
  expect(screen.getByRole('dialog', { name: 'Durand Anne' })).toBeTruthy();
  // The 47 from before the turn and this 11 make 4711 only if the digits outlive the change of
  // layout.
  typeByTouch('11');
  pressLogIn();
  await logInOf(anne);
});

test('on a phone a digit counts right after the name that lay there; the second half of a double tap is none', async () => {
  resizeWindow(390, 844);
  await open();
  // Sends a click with a position, because the distance between two taps decides here. The button
  // gets a box of 176 by 140, since jsdom lays nothing out.
  function tap(label: string, clientX: number): void {
    const button = screen.getByLabelText(label);
    button.getBoundingClientRect = () => ({ left: 0, right: 176, top: 0, bottom: 140 }) as DOMRect;
    const click = new MouseEvent('click', {
      bubbles: true,
      cancelable: true,
      detail: 1,
      clientX,
      clientY: 70,
    });
    // However busy the machine is, it comes at once.
    Object.defineProperty(click, 'timeStamp', { value: 0 });
    fireEvent(button, click);
  }
  tap('Durand Anne', 100);
  // 106 is only 6 away from the tap on the name at 100, so this is the second half of a double tap
  // and enters nothing. The next one at 75 is 25 away and counts as the 4, which 711 completes.
  tap('Chiffre 4', 106);
  expect(canSubmit()).toBe(false);
  tap('Chiffre 4', 75);
  typeByTouch('711');
  pressLogIn();
  await logInOf(anne);
});
