// @vitest-environment jsdom
import { act, cleanup, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { AroundScreen } from '../../testing/AroundScreen';
import { freshRegister } from '../../testing/freshRegister';
import { UnprintedSlipToasts } from './UnprintedSlipToasts';
import { unprintedSlips } from './unprintedSlips';

// The component draws nothing itself, so the warnings are looked for on the whole screen, by the
// fragments that depend on the slip.
test('the operator reads which order the kitchen didn’t get', async () => {
  const register = await freshRegister();
  render(
    <AroundScreen>
      <UnprintedSlipToasts />
    </AroundScreen>,
  );
  const missed = { table: '12', numero: '00-0001', imprimante: 'Cuisine' };
  // The listener is attached in an effect, so the events must follow the render; `act` lets the
  // toasts appear before they are read.
  await act(async () => {
    unprintedSlips.emit('unprinted', missed);
    unprintedSlips.emit('unprinted', { ...missed, numero: null });
    unprintedSlips.emit('unprinted', { table: null, numero: null, imprimante: null });
  });
  // Unknown parts drop out of the brackets, and a missing printer reads as "?".
  const texts = [
    "(table 12, ticket 00-0001) : l'imprimante Cuisine",
    '(table 12) :',
    "imprimé : l'imprimante ?",
  ];
  for (const text of texts) expect(screen.getByText(text, { exact: false })).toBeTruthy();
  cleanup();
  await register.close();
});
