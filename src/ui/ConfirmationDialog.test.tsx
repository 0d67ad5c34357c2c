// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { ConfirmationDialog, type ConfirmationDialogProps } from './ConfirmationDialog';
import { ThemeProvider } from './theme/ThemeProvider';

/**
 * All tests share one register, opened once and closed at the end; the rendered dialog is removed
 * after each test, so that queries don't find the one before.
 */
let register: TestRegister;
beforeAll(async () => {
  register = await freshRegister();
});
afterAll(() => register.close());
afterEach(cleanup);

/** Shows the dialog and tells, in order, which of its callers' functions ran. */
function ask(props: Partial<ConfirmationDialogProps>): string[] {
  // The same array is returned and goes on filling, so a test reads it after its presses.
  const calls: string[] = [];
  const note = (name: string) => () => calls.push(name);
  render(
    <ThemeProvider>
      <ConfirmationDialog
        visible
        title="Vider le panier"
        onConfirm={note('confirm')}
        onCancel={note('cancel')}
        onClose={note('close')}
        {...props}
      />
    </ThemeProvider>,
  );
  return calls;
}
/**
 * Returns a function, so the table of cases can be built before anything is rendered; the button
 * is looked up when the answer is given.
 */
const press = (name: string) => () => fireEvent.click(screen.getByRole('button', { name }));
const pressBeside = () => fireEvent.click(screen.getByTestId('backdrop'));
const goBack = () => fireEvent.keyDown(document.body, { key: 'Escape' });

// The order matters: the button's own handler runs before onClose. The last three cases also show
// that leaving without a button doesn't count as cancelling.
test.each([
  ['the confirm button', press('Confirmer'), ['confirm', 'close']],
  ['the cancel button', press('Annuler'), ['cancel', 'close']],
  ['the close control', press('Fermer'), ['close']],
  ['a press beside the panel', pressBeside, ['close']],
  ['the back action', goBack, ['close']],
])('%s tells the caller what was answered', (_, answer, expected) => {
  const calls = ask({});
  answer();
  expect(calls).toEqual(expected);
});

test('a message that must be acknowledged is left through its one button only', () => {
  const calls = ask({
    confirmText: 'OK',
    showCancel: false,
    showCloseButton: false,
    closeOnBackdrop: false,
    closeOnRequest: false,
  });
  // The ways that must do nothing are tried first, while the dialog is still unanswered; the one
  // button then has to work after them.
  pressBeside();
  goBack();
  expect(calls).toEqual([]);
  expect(screen.getAllByRole('button')).toHaveLength(1);
  press('OK')();
  expect(calls).toEqual(['confirm', 'close']);
});
