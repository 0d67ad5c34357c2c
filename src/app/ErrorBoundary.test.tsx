// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { RealmService } from '../data/RealmService';
import { AroundScreen } from '../testing/AroundScreen';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { ErrorBoundary } from './ErrorBoundary';

// React reports errors caught by a boundary on the console, so this text turns up there in every
// test below.
expectConsole('broken on purpose');

let register: TestRegister;
/**
 * Sale reads this at each render. Changing it draws nothing by itself, so a test can mend Sale
 * while the error page stays up.
 */
let isBroken: boolean;

beforeEach(async () => {
  register = await freshRegister();
  isBroken = true;
});
afterEach(async () => {
  cleanup();
  await register.close();
});

function Sale() {
  if (isBroken) throw new Error('broken on purpose');
  return 'Panier';
}

test('what can’t be drawn is replaced by an error page, and drawn again on request', () => {
  render(
    <ErrorBoundary fallbackTitle="Erreur de l'application">
      <Sale />
    </ErrorBoundary>,
    { wrapper: AroundScreen },
  );
  expect(screen.getByText("Erreur de l'application")).toBeTruthy();
  fireEvent.click(screen.getByText('Réessayer'));
  // Sale still throws here, so the first retry ends on the error page again, with its button still
  // there for the next one.
  expect(screen.queryByText('Panier')).toBeNull();
  isBroken = false;
  fireEvent.click(screen.getByText('Réessayer'));
  expect(screen.getByText('Panier')).toBeTruthy();
});

test('what couldn’t be drawn while the device was away is drawn once it is back', async () => {
  render(
    <ErrorBoundary>
      <Sale />
    </ErrorBoundary>,
    { wrapper: AroundScreen },
  );
  isBroken = false;
  await register.loseDevice();
  // Sale could be drawn by now, but nothing has reset the boundary yet.
  expect(screen.queryByText('Panier')).toBeNull();
  // Opening the database again makes ErrorPage call onRetry through followTypes, so no press is
  // needed.
  await RealmService.init();
  expect(await screen.findByText('Panier')).toBeTruthy();
});

// With canReset false, ErrorBoundary passes no onRetry, which drops the button and the automatic
// retry alike.
test('where only a restart helps, there is no button', () => {
  render(
    <ErrorBoundary canReset={false}>
      <Sale />
    </ErrorBoundary>,
    { wrapper: AroundScreen },
  );
  expect(screen.getByText('Une erreur est survenue')).toBeTruthy();
  expect(screen.queryByRole('button')).toBeNull();
});
