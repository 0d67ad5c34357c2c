// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { paiementActions } from '../cart/paiements/paiementStore';
import { usePaiement } from '../cart/paiements/usePaiement';
import { usePaiementActions } from '../cart/paiements/usePaiementActions';
import { usePaiementGetter } from '../cart/paiements/usePaiementGetter';
import { ToastProvider } from '../ui/toasts/ToastProvider';
import { PaiementProvider } from './PaiementProvider';

// Unmounts what one test has rendered before the next one starts.
afterEach(cleanup);

const wrapper = ({ children }: { children: ReactNode }) => (
  <ToastProvider>
    <PaiementProvider>{children}</PaiementProvider>
  </ToastProvider>
);

test('only a screen that shows the payments is drawn again when they change', () => {
  const drawn = vi.fn();
  const acting = renderHook(
    () => {
      // Runs once for each render of the hook, so the calls count the renders.
      drawn();
      usePaiementActions();
      return usePaiementGetter();
    },
    { wrapper },
  );
  // A second tree with its own provider, yet both see the same payments: the provider hands out
  // one store that belongs to the module.
  const showing = renderHook(usePaiement, { wrapper });
  act(() => {
    paiementActions.setMontantTotal(20);
    paiementActions.addPaiement({ montant: 5 });
  });
  // 20 to pay less 5 paid leaves 15.
  expect(showing.result.current.montantRestant).toBe(15);
  // The getter is called only now, so it gives the new amount although its component wasn't drawn
  // again.
  expect(acting.result.current().montantRestant).toBe(15);
  // The one call is the first render.
  expect(drawn).toHaveBeenCalledOnce();
});

test.each([
  ['usePaiement', usePaiement],
  ['usePaiementActions', usePaiementActions],
  ['usePaiementGetter', usePaiementGetter],
])('%s tells a developer who has forgotten the provider', (name, use) => {
  // No wrapper is passed here, so the hook finds no provider above it.
  expect(() => renderHook<unknown, unknown>(() => use())).toThrow(
    `${name} must be used within a PaiementProvider`,
  );
});
