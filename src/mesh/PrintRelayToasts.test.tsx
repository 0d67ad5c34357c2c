// @vitest-environment jsdom
import { act, cleanup, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { AroundScreen } from '../testing/AroundScreen';
import { freshRegister } from '../testing/freshRegister';
import type { PrintResult } from './MeshEvents';
import { MultiCaisseSyncService } from './MultiCaisseSyncService';
import { PrintRelayToasts } from './PrintRelayToasts';
import { registerNames } from './registerNames';

const expired = { success: false, expired: true, kind: 'production' } as const;
const contexte = { imprimante: 'Cuisine', table: '12', numero: '03-0001' };

test.each<[Partial<PrintResult>, string | null]>([
  [{ success: true }, null],
  [{ success: false, queued: true, targetDeviceId: 'BAR23456' }, 'Caisse 3 hors ligne : impression différée'],
  [
    { ...expired, contexte },
    "Bon de production non imprimé (table 12, ticket 03-0001) : l'imprimante Cuisine est restée injoignable.",
  ],
  [{ ...expired, contexte: null }, "Bon de production non imprimé : l'imprimante ? est restée injoignable."],
  [
    { ...expired, kind: 'ticket', contexte: { numero: '03-0001' } },
    "Impression abandonnée (ticket 03-0001) : l'imprimante ? est restée injoignable.",
  ],
  [{ success: false, error: 'Plus de papier' }, "Échec de l'impression distante"],
])('of the result %j the operator reads %s', async (result, text) => {
  const register = await freshRegister();
  registerNames.note('BAR23456', 'Caisse 3');
  render(<PrintRelayToasts />, { wrapper: AroundScreen });
  act(() => MultiCaisseSyncService._emit('printResult', { correlationId: 1, ...result } as PrintResult));
  if (text) expect(screen.getByText(text)).toBeTruthy();
  else expect(screen.queryAllByRole('status')).toEqual([]);
  cleanup();
  await register.close();
});
