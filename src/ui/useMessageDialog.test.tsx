// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { freshRegister } from '../testing/freshRegister';
import { Button } from './Button';
import { ThemeProvider } from './theme/ThemeProvider';
import { useMessageDialog } from './useMessageDialog';

afterEach(cleanup);

function Page() {
  const { showMessage, messageDialog } = useMessageDialog();
  // Runs as the question's onConfirm, so it adds a second message to the queue of the same hook
  // instead of opening another dialog.
  const remove = () => showMessage({ title: 'Échec', confirmText: 'OK', showCancel: false });
  return (
    <>
      <Button title="Supprimer" onPress={() => showMessage({ title: 'Supprimer ?', onConfirm: remove })} />
      {messageDialog}
    </>
  );
}

test('the failure of a confirmed step shows after the question has closed, and stays', async () => {
  const register = await freshRegister();
  render(<Page />, { wrapper: ThemeProvider });
  fireEvent.click(screen.getByText('Supprimer'));
  fireEvent.click(screen.getByText('Confirmer'));
  // Closing drops the question from the queue and starts the pause of 300 ms; until that ends, the
  // next message is drawn with `visible` false.
  expect(screen.queryByRole('dialog')).toBeNull();
  // Only `findByText` waits, by default up to a second, which outlasts the pause; `getByText`
  // would fail here.
  expect(await screen.findByText('Échec')).toBeTruthy();
  expect(screen.queryByText('Supprimer ?')).toBeNull();
  fireEvent.click(screen.getByText('OK'));
  expect(screen.queryByRole('dialog')).toBeNull();
  await register.close();
});
