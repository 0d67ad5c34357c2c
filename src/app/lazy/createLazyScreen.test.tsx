// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { AroundScreen } from '../../testing/AroundScreen';
import { expectConsole } from '../../testing/expectConsole';
import { freshRegister } from '../../testing/freshRegister';
import { ErrorBoundary } from '../ErrorBoundary';
import { createLazyScreen } from './createLazyScreen';

test('a screen that couldn’t be fetched is fetched again, and from then on shows at once', async () => {
  expectConsole('no answer');
  const register = await freshRegister();
  let isDeviceThere = false;
  // The flag is read at each call, so the first fetch rejects and a later one succeeds.
  const Reports = createLazyScreen(async () => {
    if (!isDeviceThere) throw new Error('no answer');
    return () => 'Chiffre du jour';
  }, 'main.tabs.reports');
  const open = () =>
    render(
      <ErrorBoundary>
        <Reports />
      </ErrorBoundary>,
      { wrapper: AroundScreen },
    );

  open();
  expect(screen.getByText('Chargement de Rapports...')).toBeTruthy();
  // The rejection is thrown again while drawing, which is how it reaches the `ErrorBoundary` and
  // its retry button.
  const retry = await screen.findByText('Réessayer');
  isDeviceThere = true;
  fireEvent.click(retry);
  expect(await screen.findByText('Chiffre du jour')).toBeTruthy();
  cleanup();
  open();
  // `getByText` doesn't wait: the text must be there at the first drawing. That holds because the
  // fetched component is kept in the closure of `createLazyScreen`, which outlives the unmounting.
  expect(screen.getByText('Chiffre du jour')).toBeTruthy();
  cleanup();
  await register.close();
});
