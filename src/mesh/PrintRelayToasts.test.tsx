// @vitest-environment jsdom
import { act, cleanup, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { AroundScreen } from '../testing/AroundScreen';
import { freshRegister } from '../testing/freshRegister';
import type { PrintResult } from './MeshEvents';
import { MultiCaisseSyncService } from './MultiCaisseSyncService';
import { PrintRelayToasts } from './PrintRelayToasts';
import { registerNames } from './registerNames';

/**
 * `kind` is 'ticket' on purpose: an expired result of kind 'production' shows no toast at all.
 */
const expired = { success: false, expired: true, kind: 'ticket' } as const;

// Null stands for no toast. The rows leave out the fields that their branch doesn't read, and
// `contexte: null` covers a job of which nothing is known any more.
test.each<[Partial<PrintResult>, string | null]>([
  [{ success: true }, null],
  [{ success: false, queued: true, targetDeviceId: 'BAR23456' }, 'Caisse 3 hors ligne : impression différée'],
  [{ ...expired, contexte: null }, "Impression abandonnée : l'imprimante ? est restée injoignable."],
  [
    { ...expired, contexte: { numero: '03-0001' } },
    "Impression abandonnée (ticket 03-0001) : l'imprimante ? est restée injoignable.",
  ],
  [{ success: false, error: 'Plus de papier' }, "Échec de l'impression distante"],
])('of the result %j the operator reads %s', async (result, text) => {
  const register = await freshRegister();
  registerNames.note('BAR23456', 'Caisse 3');
  render(<PrintRelayToasts />, { wrapper: AroundScreen });
  // `render` has already run the effect, so the listener is there. `act` lets the toast be drawn
  // before the screen is searched.
  act(() => MultiCaisseSyncService._emit('printResult', { correlationId: 1, ...result } as PrintResult));
  if (text) expect(screen.getByText(text)).toBeTruthy();
  else expect(screen.queryAllByRole('status')).toEqual([]);
  // Unmounting comes first, so that the component has stopped listening when the register closes.
  cleanup();
  await register.close();
});
