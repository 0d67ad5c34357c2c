// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { ScrollView, Text } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { AroundScreen } from '../../testing/AroundScreen';
import { freshRegister } from '../../testing/freshRegister';
import { RefreshControl } from './RefreshControl';

// Unmounts what a failed test left behind.
afterEach(cleanup);

test('a list is read again when its beginning is pulled far enough down', async () => {
  const register = await freshRegister();
  const refresh = vi.fn();
  render(
    <ScrollView testID="list" refreshControl={<RefreshControl onRefresh={refresh} />}>
      <Text>Café</Text>
    </ScrollView>,
    { wrapper: AroundScreen },
  );
  const list = screen.getByTestId('list');
  // Plays one whole gesture, from 100 down by `distance`, with the list already scrolled by
  // `scrolled`.
  function pull(distance: number, scrolled = 0) {
    list.scrollTop = scrolled;
    const at = (clientY: number) => ({ touches: [{ clientY }] });
    fireEvent.touchStart(screen.getByText('Café'), at(100));
    fireEvent.touchMove(screen.getByText('Café'), at(100 + distance));
    fireEvent.touchEnd(screen.getByText('Café'));
  }
  // The pull counts half: 40 gives 20, short of the 56 needed. The next one is long enough but
  // starts in a scrolled list, and the last gives 100.
  pull(40);
  pull(200, 30);
  expect(refresh).not.toHaveBeenCalled();
  pull(200);
  expect(refresh).toHaveBeenCalledOnce();
  // Unmounts before the register closes.
  cleanup();
  await register.close();
});
