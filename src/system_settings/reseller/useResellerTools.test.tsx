// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { RealmService } from '../../data/RealmService';
import { platform } from '../../platform/platform';
import { AroundScreen } from '../../testing/AroundScreen';
import { expectConsole } from '../../testing/expectConsole';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { loseNextAnswer } from '../../testing/loseNextAnswer';
import { sellVente } from '../../testing/sellVente';
import { useMessageDialog } from '../../ui/useMessageDialog';
import { useResellerTools } from './useResellerTools';

/**
 * Replaced before each test, so that no sale or setting passes from one to the next.
 */
let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
// The page is unmounted first, while the database it reads is still open.
afterEach(async () => {
  cleanup();
  vi.restoreAllMocks();
  await register.close();
});

/**
 * Draws the hook's dialogs and the messages together, since the question and the results appear in
 * the message dialog and not in the hook's own.
 */
function Page() {
  const messages = useMessageDialog();
  const { handleOpenResellerOptions, resellerDialogs } = useResellerTools(messages);
  return (
    <>
      <button type="button" aria-label="open" onClick={handleOpenResellerOptions} />
      {resellerDialogs}
      {messages.messageDialog}
    </>
  );
}

const press = (name: string) => fireEvent.click(findButton(name));
const type = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });
const gone = (text: string) => waitFor(() => expect(screen.queryByText(text)).toBeNull());

/**
 * Goes through the password dialog as a user would. The installed password is set before the page
 * is drawn; pass undefined for a register without one.
 */
function enter(installed: string | undefined, typed: string): void {
  Object.assign(platform, { settings: { resellerPassword: installed } });
  render(<Page />, { wrapper: AroundScreen });
  press('open');
  type('Mot de passe', typed);
  press('Valider');
}

// An equal entry isn't enough when the installed password is missing or blank, and a trailing
// space in the entry isn't forgiven.
test.each([
  [undefined, ''],
  [' ', ' '],
  ['50628137', '50628137 '],
])('the password %j doesn’t open to %j', (installed, typed) => {
  enter(installed, typed);
  expect(screen.getByText('Mot de passe incorrect.')).toBeTruthy();
  expect(screen.queryByText('Modifier les dates des tickets')).toBeNull();
});

test('dates change once, after a question, and the tool says what became of them', async () => {
  expectConsole('Erreur lors de la mise à jour des dates', 'Realm est fermé');
  const before = new Date(2025, 1, 28, 21);
  const id = sellVente({ numero: '03-0040', dateCreation: before });
  const dateOf = () => RealmService.getReadable().find('Ticket', id)!.dateCreation;
  const APPLY = 'Appliquer les modifications';
  const read = async (text: string) => {
    await screen.findByText(text);
    press('OK');
    await gone(text);
  };

  // 9 to 1 is refused before any sale is read, and the form keeps its text, so only the end is
  // typed again.
  enter('50628137', '50628137');
  type('Numéro de ticket de départ', '9');
  type('Numéro de ticket de fin', '1');
  press(APPLY);
  await read('Le numéro de départ doit être inférieur ou égal au numéro de fin.');

  // 9 to 10 passes because numbers are compared; as texts, "9" would come after "10". No sale
  // matches, so the result comes without a question.
  type('Numéro de ticket de fin', '10');
  press(APPLY);
  await read('0 ticket(s) et 0 paiement(s) ont été mis à jour.');

  type('Numéro de ticket de départ', '40');
  type('Numéro de ticket de fin', '40');
  press(APPLY);
  // Set up after the first press, which only counts. The failure therefore strikes the write that
  // follows the question.
  vi.spyOn(platform.database, 'write').mockImplementationOnce(() => {
    throw new Error('disk I/O error');
  });
  await screen.findByText(/^1 ticket sera daté du/);
  // The question's confirm button bears the same text as the form's, so the same press answers it.
  press(APPLY);
  await read('Une erreur est survenue lors de la mise à jour des dates.');
  expect(dateOf()).toEqual(before);

  // What was typed is still there.
  press(APPLY);
  await screen.findByText(/^1 ticket sera daté du/);
  // This time the change is stored but its answer is lost. The result must wait until the database
  // is opened again, and then report success, not failure.
  loseNextAnswer({ stored: true });
  press(APPLY);
  await waitFor(() => expect(RealmService.takesWrites()).toBe(false));
  await act(() => RealmService.init());
  await read('1 ticket(s) et 0 paiement(s) ont été mis à jour.');
  // The form proposes today, and a sale made at 21:00 stays on the chosen day.
  expect(dateOf().toDateString()).toBe(new Date().toDateString());
});
