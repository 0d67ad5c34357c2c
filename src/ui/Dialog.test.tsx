// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { findButton } from '../testing/findButton';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { Button } from './Button';
import { Dialog } from './Dialog';
import { NumericKeypadGrid } from './keypad/NumericKeypadGrid';
import { SearchField } from './SearchField';
import { TextField } from './TextField';
import { ThemeProvider } from './theme/ThemeProvider';

let register: TestRegister;
// One register serves every test in here and is kept in the variable only so that afterAll can
// close it.
beforeAll(async () => {
  register = await freshRegister();
});
afterAll(() => register.close());
afterEach(() => {
  cleanup();
  // The stubbed matchMedia would otherwise still answer in the next test.
  vi.unstubAllGlobals();
});

/**
 * The stub has to stand before the render, because the focus is placed while the dialog mounts. It
 * gives the same answer to any media query. The returned spy sits behind the last action, the one
 * Enter presses.
 */
function open(hasMouse: boolean) {
  vi.stubGlobal('matchMedia', () => ({ matches: hasMouse }));
  const save = vi.fn();
  const actions = (
    <>
      <Button title="Annuler" />
      <Button title="Enregistrer" onPress={save} />
    </>
  );
  render(
    <Dialog visible title="Article" actions={actions}>
      <TextField label="Nom" />
      <TextField label="Note" multiline />
    </Dialog>,
    { wrapper: ThemeProvider },
  );
  return save;
}
/**
 * A field is known by its aria-label, a button without one by its text.
 */
const focused = () =>
  document.activeElement?.getAttribute('aria-label') ?? document.activeElement?.textContent;
/**
 * Only the keydown is sent, from wherever the focus is; no text gets into a field by it.
 */
const key = (name: string) => fireEvent.keyDown(document.activeElement!, { key: name });

test('a form starts in its first field, where Enter presses the main button', () => {
  const save = open(true);
  expect(focused()).toBe('Nom');
  key('Enter');
  expect(save).toHaveBeenCalledOnce();
  // In a multiline field Enter belongs to the text, so the count stays at one.
  screen.getByLabelText('Note').focus();
  key('Enter');
  expect(save).toHaveBeenCalledOnce();
});

test('without a keyboard no field asks for the on-screen one', () => {
  open(false);
  expect(focused()).toBe('Enregistrer');
});

test('the end of a scanned code presses nothing', () => {
  const save = open(true);
  // The four digits and Enter follow each other at once, as no typing hand would send them.
  for (const digit of '7610') key(digit);
  key('Enter');
  expect(save).not.toHaveBeenCalled();
});

test('the back action throws nothing away that was typed where a tap beside the dialog doesn’t either', () => {
  const onClose = vi.fn();
  // Sent from the body, not from inside the dialog: the layer has to hear it wherever the focus
  // is.
  const back = () => fireEvent.keyDown(document.body, { key: 'Escape' });
  const dialog = (closeOnBackdrop: boolean) => (
    <Dialog visible title="Article" onClose={onClose} closeOnBackdrop={closeOnBackdrop}>
      <SearchField placeholder="Rechercher" value="" onChangeText={() => {}} />
      <TextField label="Nom" />
      <NumericKeypadGrid onKeyPress={() => {}} />
    </Dialog>
  );
  // Two ways to enter something: a field fires a change event, a keypad key only a click, and both
  // must count as typed.
  const steps = [
    () => fireEvent.change(screen.getByLabelText('Nom'), { target: { value: 'Thé' } }),
    () => fireEvent.click(findButton('7')),
  ];
  for (const type of steps) {
    onClose.mockClear();
    const { unmount } = render(dialog(false), { wrapper: ThemeProvider });
    // Text in a search field doesn't count as typed, so the first back still closes. The spy hides
    // nothing, so the same dialog stays for the second back, which must leave the count at one.
    fireEvent.change(screen.getByLabelText('Rechercher'), { target: { value: 'caf' } });
    back();
    expect(onClose).toHaveBeenCalledOnce();
    type();
    back();
    expect(onClose).toHaveBeenCalledOnce();
    unmount();
  }
  // The spy isn't cleared here: one call is left from the last round, so two means that this back
  // came through despite the typed text.
  render(dialog(true), { wrapper: ThemeProvider });
  steps[0]!();
  back();
  expect(onClose).toHaveBeenCalledTimes(2);
});
