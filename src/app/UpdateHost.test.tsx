// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { startAppStore } from '../../fakes/app_store/startAppStore';
import { ticketActions } from '../cart/ticketActions';
import { platform } from '../platform/platform';
import { AroundScreen } from '../testing/AroundScreen';
import { addArticle } from '../testing/addArticle';
import { freshRegister } from '../testing/freshRegister';
import type { AppScreen } from './AppScreen';
import { UpdateHost } from './UpdateHost';

test('a new version is offered once, between two sales, and never to a guest', async () => {
  const store = await startAppStore();
  const register = await freshRegister();
  Object.assign(platform, { settings: { appStoreAddress: store.address } });
  // setImmediate stays real, because `later` needs it to let the store's answers in.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const later = async () => {
    // Four rounds make 8 seconds of faked time. Pausing after each round lets an answer arrive and
    // set the next timer, which one long jump would miss.
    for (let step = 0; step < 4; step++) {
      await act(() => vi.advanceTimersByTimeAsync(2000));
      // The store answers over a real line.
      await act(() => new Promise((resolve) => setImmediate(() => setImmediate(resolve))));
    }
  };
  const at = (place: AppScreen) => (
    <AroundScreen>
      <UpdateHost screen={place} />
    </AroundScreen>
  );
  const isOffered = () => screen.queryByText('Mise à jour disponible') !== null;

  const { rerender } = render(at('customerDisplay'));
  await later();
  expect(isOffered()).toBe(false);

  // An article in the cart means a sale is under way, so the offer has to wait even on 'main'.
  act(() => void ticketActions.addItem(addArticle('cafe', 4.5)));
  rerender(at('main'));
  await later();
  expect(isOffered()).toBe(false);
  await act(() => ticketActions.clearCart());
  await later();
  expect(isOffered()).toBe(true);

  fireEvent.click(screen.getByText('Plus tard'));
  // Another screen and more time give the offer a new occasion, yet 'Plus tard' still holds.
  rerender(at('login'));
  await later();
  expect(isOffered()).toBe(false);
  cleanup();
  // Real timers return before the register and the store close, so that nothing there waits on a
  // faked timeout.
  vi.useRealTimers();
  await register.close();
  await store.close();
});
