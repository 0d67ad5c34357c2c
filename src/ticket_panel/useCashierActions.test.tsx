// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startNetworkPrinter } from '../../fakes/printer/startNetworkPrinter';
import { ticketActions } from '../cart/ticketActions';
import { ticketStore } from '../cart/ticketStore';
import { AroundScreen } from '../testing/AroundScreen';
import { addPrinter } from '../testing/addPrinter';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { readPrint } from '../testing/readPrint';
import { useCashierActions } from './useCashierActions';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
// The cart store is imported, not made anew by freshRegister, so an empty payload is loaded into
// it before the register closes. Without that, a test added below could start with the coffees and
// the discount.
afterEach(async () => {
  cleanup();
  vi.restoreAllMocks();
  ticketStore.dispatch({ type: 'LOAD_TICKET', payload: {} });
  await register.close();
});

test('the bill of the open cart is printed once for two taps, and every failure is told', async () => {
  expectConsole("Erreur lors de l'envoi", 'Commande 1 échouée');
  const { result } = renderHook(useCashierActions, { wrapper: AroundScreen });
  // Taken once from the first render and used to the end, which works because the actions keep
  // their identity across renders.
  const { openDrawer, printNote } = result.current;
  const toasts = () =>
    [...document.querySelectorAll('[role="alert"], [role="status"]')].map(({ textContent }) => textContent);
  const expectLast = (text: string) => expect(toasts().at(-1)).toContain(text);

  await act(openDrawer);
  expectLast('Aucune imprimante de caisse configurée');
  const printer = await startNetworkPrinter();
  addPrinter('caisse', printer);
  // With an empty cart there is no bill, so printNote must add neither a success nor a failure
  // toast.
  const before = toasts().length;
  await act(printNote);
  expect(toasts()).toHaveLength(before);

  act(() => void ticketActions.addItem({ id: 'café', nom: 'Café', prix: 4.2 }, 2, null, { tauxTva: 8.1 }));
  ticketActions.setRemiseGlobale({ type: 'montant', valeur: 1, libelle: 'Geste' });
  // Both calls start before either has ended, so the second meets a print that is still running.
  await act(() => Promise.all([printNote(), printNote()]));
  expectLast('Note imprimée');
  const bills = (await printer.ended(1)).map(readPrint);
  expect(bills).toHaveLength(1);
  // 2 × 4.20 = 8.40, less the discount of 1.00 leaves 7.40. The s flag lets the pattern run across
  // line breaks.
  expect(bills[0]).toMatch(/2 Cafe +4\.20 8\.40.*-1\.00.*7\.40/s);

  // The printer stays configured but no longer answers, so the texts differ from the one for a
  // missing printer.
  await printer.stop();
  await act(printNote);
  expectLast("Échec de l'impression de la note");
  await act(openDrawer);
  expectLast("Impossible d'ouvrir le tiroir-caisse");
});
