// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { resetRegister } from '../../app/resetRegister';
import { cartOperation } from '../../cart/operation/cartOperation';
import { paiementActions } from '../../cart/paiements/paiementStore';
import { type BoSyncTier, SorvakCloudService } from '../../cloud/SorvakCloudService';
import { RealmService } from '../../data/RealmService';
import { platform } from '../../platform/platform';
import { AroundScreen } from '../../testing/AroundScreen';
import { expectConsole } from '../../testing/expectConsole';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { loseNextAnswer } from '../../testing/loseNextAnswer';
import { sellVente } from '../../testing/sellVente';
import { writeSettings } from '../../testing/writeSettings';
import { ResetSection } from './ResetSection';

let register: TestRegister;
// One finished sale with a line and a payment, and one order on hold with a line. The tier "none"
// makes the section offer its own buttons, and the stored sequence shows later what a deletion
// spares.
beforeEach(async () => {
  register = await freshRegister();
  await shareAs('none');
  sellVente({ numero: '03-0001', lignes: [{}], paiements: [{ montant: 5 }] });
  sellVente({ codecaisse: 0, termine: 0, lignes: [{}] });
  writeSettings({ ticket_sequence_caisse_3: '1' });
});
// The cart's payments live in a store outside the database, so a fresh register alone wouldn't
// clear them.
afterEach(async () => {
  cleanup();
  vi.restoreAllMocks();
  paiementActions.resetPaiements();
  await register.close();
});

const shareAs = (tier: BoSyncTier) =>
  SorvakCloudService.persistBoSyncTierFromResponse({ bo_sync_tier: tier });
/**
 * Waits for a row that exists only when the register itself may delete, so the tests don't press
 * too early.
 */
async function open() {
  render(<ResetSection onResetData={async () => void (await resetRegister())} />, { wrapper: AroundScreen });
  await screen.findByText('Supprimer toutes les ventes');
}
const press = (name: string) => fireEvent.click(findButton(name));
/**
 * Counts of sales, lines and payments, in the order that ALL and NONE use.
 */
const left = () =>
  (['Ticket', 'LigneTicket', 'PaiementTicket'] as const).map((type) =>
    RealmService.getReadable().all(type).count(),
  );
/**
 * Two sales with one line each, but a payment on the finished one alone.
 */
const ALL = [2, 2, 1];
const NONE = [0, 0, 0];

/** Up to the last press. */
function confirm(row: string, button: string, code = '123101'): void {
  press(row);
  press('Continuer');
  fireEvent.change(screen.getByLabelText(/^Code de confirmation/), { target: { value: code } });
  // Returns without waiting, so a test can look at the state while the work is under way.
  press(button);
}
const deleteSales = (code?: string) => confirm('Supprimer toutes les ventes', 'Supprimer', code);
const resetData = () => confirm('Réinitialiser toutes les données', 'Confirmer');
const closed = () => waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

test('all sales go by a code, and their numbers go on', async () => {
  await open();
  // A code of six digits that isn't valid: the dialog stays, and nothing is deleted.
  deleteSales('246001');
  expect(screen.getByText(/^Code de confirmation invalide/)).toBeTruthy();
  expect(left()).toEqual(ALL);
  // Spaces are dropped and the seventh digit is cut off, which leaves 125931, a valid code.
  fireEvent.change(screen.getByLabelText(/^Code de confirmation/), { target: { value: '12 59 31 4' } });
  press('Supprimer');
  // The running text must be on screen before anything is deleted.
  await screen.findByText('Suppression...');
  expect(left()).toEqual(ALL);
  await screen.findByText('Toutes les ventes ont été supprimées avec succès');
  expect(left()).toEqual(NONE);
  // The sequence must outlive the sales, or numbers already given could be given again.
  expect(
    RealmService.getReadable().all('Configuration').where({ cle: 'ticket_sequence_caisse_3' }).exists(),
  ).toBe(true);
});

test.each([
  ['refuses', 'Impossible de supprimer les ventes', ALL],
  ['stores, but the answer is lost', 'Toutes les ventes ont été supprimées avec succès', NONE],
])('the disk %s', async (fate, told, expected) => {
  expectConsole('Erreur lors de la suppression des ventes', 'Realm est fermé');
  await open();
  if (fate === 'refuses') {
    // This deletion is written as a rebuild, so the copy has to fail here, not an ordinary write.
    vi.spyOn(platform.database, 'copy').mockImplementationOnce(() => {
      throw new Error('disk I/O error');
    });
  } else loseNextAnswer({ stored: true });
  deleteSales();
  // With the answer lost, the dialog keeps showing that it is busy until the database is open
  // again; only then is the outcome told.
  if (fate !== 'refuses') {
    await waitFor(() => expect(RealmService.takesWrites()).toBe(false));
    expect(screen.getByText('Suppression...')).toBeTruthy();
    await act(() => RealmService.init());
  }
  await screen.findByText(told);
  await closed();
  expect(left()).toEqual(expected);
});

test('a payment under way ends first, and what the back office took over meanwhile is left to it', async () => {
  await open();
  let end = () => {};
  // Occupies the cart until end is called, as a payment in progress would.
  const payment = cartOperation.run(() => new Promise<void>((resolve) => (end = resolve)));
  deleteSales();
  await screen.findByText('Suppression...');
  // Time enough for a deletion that didn't wait for the cart to show itself.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(left()).toEqual(ALL);
  // The tier changes while the deletion is waiting. Since it is checked after the wait, the sales
  // stay, and the section turns to its back office view.
  await shareAs('full');
  await act(async () => end());
  await payment;
  await screen.findByText('Géré depuis le back-office');
  expect(left()).toEqual(ALL);

  // The pending wipe shows up on the drawn page, without mounting it again.
  act(() => writeSettings({ bo_wipe_target: JSON.stringify({ sales: 1, full: 0 }) }));
  expect(screen.getByText(/^Effacement demandé par le back-office/)).toBeTruthy();
});

test('a reset forgets nobody’s money, says when the disk refuses it, and outlasts a lost answer', async () => {
  expectConsole('Erreur lors de la réinitialisation', 'Realm est fermé');
  await open();
  const [held] = RealmService.getReadable().all('PaiementTicket');
  // A payment that isn't among the stored ones: the reset must refuse, as deleting would lose
  // track of that money.
  paiementActions.addPaiement({ montant: 20 });
  resetData();
  await screen.findByText(/^De l'argent a été encaissé pour le panier en cours/);
  await closed();

  paiementActions.resetPaiements();
  // With the id of a stored payment, the money is already recorded. The reset goes ahead and meets
  // the disk error instead.
  paiementActions.addPaiement({ id: held!.id, montant: 5 });
  vi.spyOn(platform.database, 'copy').mockImplementationOnce(() => {
    throw new Error('disk I/O error');
  });
  resetData();
  await screen.findByText('Impossible de réinitialiser les données');
  await closed();
  expect(left()).toEqual(ALL);

  loseNextAnswer({ stored: true });
  resetData();
  await waitFor(() => expect(RealmService.takesWrites()).toBe(false));
  await act(() => RealmService.init());
  await closed();
  // Unlike deleting the sales, a full reset takes the settings as well.
  expect(RealmService.getReadable().all('Configuration').exists()).toBe(false);
});
