// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { AroundScreen } from '../../testing/AroundScreen';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { Text } from '../Text';
import type { Modals } from './ModalContext';
import { ModalProvider } from './ModalProvider';
import { useModal } from './useModal';

let register: TestRegister;
let modals: Modals;

/**
 * Draws nothing and only hands out the context's value of its latest render; after a change,
 * `modals` must therefore be read outside the `act` that made it.
 */
function Screen() {
  modals = useModal();
  return null;
}

beforeEach(async () => {
  register = await freshRegister();
  render(
    <ModalProvider>
      <Screen />
    </ModalProvider>,
    { wrapper: AroundScreen },
  );
});
afterEach(async () => {
  cleanup();
  await register.close();
});

test('a dialog keeps its place when its content changes, and closes by its buttons and the back action', () => {
  // All four calls use the same old `modals`, yet add up, because each update starts from the
  // current map.
  act(() => {
    modals.showModal('a', 'first');
    modals.showModal('b', () => <Text>second</Text>, { title: 'Ecrans' });
    // Replaces the whole entry: the content 'first' is gone, but 'a' stays ahead of 'b'.
    modals.showModal('a', undefined, { showCloseButton: false });
    modals.showModal('c', 'hidden', { visible: false });
  });
  expect([...modals.modals.keys()]).toEqual(['a', 'b', 'c']);
  expect(screen.queryByText('first')).toBeNull();
  expect(screen.getByText('Pas de contenu')).toBeTruthy();
  expect(screen.queryByText('hidden')).toBeNull();

  // `getByText` throws on several matches, so this is the button of 'b' alone: 'a' was shown
  // without one.
  fireEvent.click(screen.getByText('Fermer'));
  expect(screen.queryByText('second')).toBeNull();
  fireEvent.keyDown(document.body, { key: 'Escape' });
  expect(screen.queryByText('Pas de contenu')).toBeNull();
  // A hidden entry is not a removed one, so 'c' is still in the map.
  expect([...modals.modals.keys()]).toEqual(['c']);
});
