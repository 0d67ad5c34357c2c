// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startExchangeRates } from '../../../fakes/exchange_rates/startExchangeRates';
import { DeviseService } from '../../data/money/DeviseService';
import { RealmService } from '../../data/RealmService';
import { platform } from '../../platform/platform';
import { AroundScreen } from '../../testing/AroundScreen';
import { expectConsole } from '../../testing/expectConsole';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { ModePaiementService } from '../ModePaiementService';
import { DevisesSettings } from './DevisesSettings';
import { PaiementsSettings } from './PaiementsSettings';
import { RemisesSettings } from './RemisesSettings';

/**
 * Both are made anew for each test, so no test sees the records or rates of another.
 */
let register: TestRegister;
let service: Awaited<ReturnType<typeof startExchangeRates>>;
beforeEach(async () => {
  // The service comes first because its address must be in the environment before the register is
  // made.
  service = await startExchangeRates();
  vi.stubEnv('QUILLORA_EXCHANGE_RATE_ADDRESS', service.address);
  register = await freshRegister();
});
afterEach(async () => {
  // The pages are unmounted before the register is closed, so that none is still showing its data
  // by then.
  cleanup();
  vi.unstubAllEnvs();
  await register.close();
  await service.close();
});

/**
 * The asynchronous act lets the work that a click starts, such as a save, settle before the test
 * goes on.
 */
const press = (name: string) => act(async () => void fireEvent.click(findButton(name)));
/**
 * Replaces the whole text in one event, as pasting does, and not key by key.
 */
const type = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });
async function choose(field: string, option: string): Promise<void> {
  fireEvent.click(screen.getByRole('combobox', { name: field }));
  // The options exist only once the field has been opened, hence the wait.
  fireEvent.click(await screen.findByRole('option', { name: option }));
}
/** What an operator reads once the disk has refused a write. */
async function refuseDuring(work: () => Promise<unknown>, message: string): Promise<void> {
  // Set up before the work, so that it catches the error which the refused write logs; the list
  // must have something in it at the end.
  const error = expectConsole('disk I/O error');
  // Refuses one write only. The next goes through to the real database, so a test can repeat the
  // same press and see it succeed.
  vi.spyOn(platform.database, 'write').mockImplementationOnce(() => {
    throw new Error('disk I/O error');
  });
  await work();
  expect(await screen.findByText(message)).toBeTruthy();
  expect(error).not.toEqual([]);
}

test('currencies show what they are worth, also weak ones, and take rates as they are typed', async () => {
  render(<DevisesSettings />, { wrapper: AroundScreen });
  expect(await screen.findByText('1 EUR = 0.95 CHF')).toBeTruthy();
  // The yen starts with a rate of 1, so the small one expected below can only come from the
  // update.
  act(() => void DeviseService.createDevise({ code: 'JPY', libelle: 'Yen', symbole: '¥', tauxChange: 1 }));
  await press('Actualiser les taux');
  // With two decimals 0.005838 would read 0.01, so formatTaux writes rates below 0.1 in full.
  await screen.findByText('1 JPY = 0.005838 CHF');
  // The update has also replaced the euro's 0.95.
  expect(screen.getByText('1 EUR = 0.94 CHF')).toBeTruthy();
  expect(screen.getByText(/^Dernière mise à jour/)).toBeTruthy();

  await press('Modifier la devise : Euro');
  // A rate of zero is refused with a message, and the dialog stays open for the next attempt.
  type('Taux de change', '0');
  await press('Sauvegarder');
  expect(screen.getByText('Le taux de change doit être supérieur à 0')).toBeTruthy();
  // Has a comma and a point, as pasted text may: the comma is dropped and 0.971 is stored.
  type('Taux de change', '0,9.71');
  type('Code *', 'usd');
  await press('Sauvegarder');
  // Still found under EUR although another code was typed, so saving an existing currency doesn't
  // rename it.
  expect(DeviseService.getDeviseByCode('EUR')).toMatchObject({ tauxChange: 0.971, symbole: '€' });

  // An installation without such a service offers nothing that would always fail.
  cleanup();
  // Takes the settings away from the platform; the page is rendered again to show what it offers
  // without them.
  Object.assign(platform, { settings: {} });
  render(<DevisesSettings />, { wrapper: AroundScreen });
  expect(screen.queryByText(/Actualiser les taux|Mise à jour automatique/)).toBeNull();

  const printing = screen.getByRole('switch', { name: 'Total TTC converti en EUR (petit)' });
  await refuseDuring(
    () => act(async () => void fireEvent.click(printing)),
    "Impossible de sauvegarder l'option d'impression",
  );
  // The switch shows what is stored, so after the refused write it is off again.
  expect(printing.getAttribute('aria-checked')).toBe('false');
});

test('the own currency is counted until another one is, and then with it', async () => {
  render(<DevisesSettings />, { wrapper: AroundScreen });
  const counted = () => screen.getByRole('switch', { name: 'Contrôler le fond de caisse de cette devise' });
  // The two attributes are compared as a pair: whether the switch is on and whether it is locked.
  const stateOf = (control: HTMLElement) => [
    control.getAttribute('aria-checked'),
    control.getAttribute('aria-disabled'),
  ];
  await screen.findByText('1 EUR = 0.95 CHF');
  await press('Modifier la devise : Franc Suisse');
  // While no other currency is counted, the own one is on and can't be switched off.
  expect(stateOf(counted())).toEqual(['true', 'true']);
  await press('Annuler');

  await press('Modifier la devise : Euro');
  fireEvent.click(counted());
  await press('Sauvegarder');
  // Read from the stored records, the franc first and the euro second.
  const marked = () => DeviseService.getAllDevises().map((devise) => devise.controleFondCaisse);
  expect(marked()).toEqual([true, true]);
  // Somebody counts euros only.
  await press('Modifier la devise : Franc Suisse');
  // Works now because the euro is counted as well; the switch was locked before.
  fireEvent.click(counted());
  await press('Sauvegarder');
  expect(marked()).toEqual([false, true]);
});

test('a payment mode is made for foreign cash, and one that is gone is not called saved', async () => {
  // The currencies must be there before the dialog opens, as the euro is chosen from them below.
  DeviseService.initializeDefaultDevises();
  await ModePaiementService.initializeTipModes();
  render(<PaiementsSettings />, { wrapper: AroundScreen });
  // The name may stand in the list and on a quick payment chip, so more than one match is
  // accepted.
  await screen.findAllByText('Carte Bancaire');
  await press('Ajouter');
  type('Libellé *', 'Euros');
  // The note about the cash drawer belongs to the type a new mode starts with and must go once
  // foreign cash is chosen.
  screen.getByText(/^Compté dans le tiroir-caisse/);
  await choose('Type', 'Espèces Devise');
  expect(screen.queryByText(/^Compté dans le tiroir-caisse/)).toBeNull();
  // Foreign cash without a currency isn't saved; the message asks for one, and the dialog keeps
  // what was entered.
  await press('Sauvegarder');
  expect(screen.getByText(/^Veuillez sélectionner une devise/)).toBeTruthy();
  await choose('Devise', 'Euro (EUR)');
  await press('Sauvegarder');
  const euros = ModePaiementService.getAllModes().find(({ libelle }) => libelle === 'Euros')!;
  const icon = { icone: 'currency-exchange', library: 'material' };
  // The page passes the number of listed modes plus one: four were there, so this one gets 5. The
  // icon was never chosen here, it comes with the type.
  expect(euros).toMatchObject({ type: 'especes_devise', devise: 'EUR', ordre: 5, ...icon });

  const quick = () => ModePaiementService.getQuickPaymentMode()!.libelle;
  // The refused choice must leave the former mode in force; the same press then succeeds, as only
  // one write is refused.
  await refuseDuring(() => press('Paiement rapide Euros'), 'Erreur lors de la sauvegarde');
  expect(quick()).toBe('Espèces');
  await press('Paiement rapide Euros');
  expect(quick()).toBe('Euros');

  await press('Modifier le mode : Euros');
  // Deletes the record behind the open dialog, as may happen from elsewhere while somebody edits.
  act(() => void ModePaiementService.deleteModePaiement(euros.id));
  const error = expectConsole('Erreur lors de la sauvegarde');
  await press('Sauvegarder');
  // The failure is logged once, the dialog stays open and no success is announced.
  expect(error).toHaveLength(1);
  expect(screen.getByRole('dialog', { name: 'Modifier le mode' })).toBeTruthy();
  expect(screen.queryByText('Mode de paiement sauvegardé avec succès')).toBeNull();
});

test('a mode that is switched to the card terminal reaches one, unless another way was chosen for it', async () => {
  render(<PaiementsSettings />, { wrapper: AroundScreen });
  // Opens the card mode, takes the steps in the order given, saves, and returns the mode as it is
  // stored then.
  const change = async (...steps: (() => unknown)[]) => {
    await press('Modifier le mode : Carte Bancaire');
    for (const step of steps) await step();
    await press('Sauvegarder');
    return ModePaiementService.getAllModes().find(({ type }) => type === 'carte');
  };
  const switchTerminal = () => fireEvent.click(screen.getByRole('switch', { name: 'Activer TPE' }));
  await screen.findAllByText('Carte Bancaire');
  // Nothing but the switch was touched, so the terminal type is one that was filled in on its own.
  expect(await change(switchTerminal)).toMatchObject({ tpeEnabled: true, tpeType: 'worldline_tim' });
  const chooseApp = () => choose('Type de terminal', 'TapOnMobile');
  // The type is chosen while the terminal is still switched on, and then it is switched off in the
  // same edit.
  expect(await change(chooseApp, switchTerminal)).toMatchObject({ tpeEnabled: false });
  // Switching on again must keep the chosen type and not fall back to the one filled in at first.
  expect(await change(switchTerminal)).toMatchObject({ tpeEnabled: true, tpeType: 'taponmobile' });
});

test('discounts are made, changed and deleted', async () => {
  // Reads the records and not the page, so the test also sees ordre, which the page doesn't show.
  const remises = () =>
    RealmService.getRealm()
      .all('Remise')
      .toArray()
      .map(({ libelle, valeur, ordre }) => [libelle, valeur, ordre]);
  render(<RemisesSettings />, { wrapper: AroundScreen });
  for (const [libelle, valeur] of [
    ['STAFF', '12,5'],
    ['AMIS', '100'],
  ] as const) {
    await press('Ajouter');
    type('Libellé *', libelle);
    // Just over the limit: the button must be disabled and the message present. The empty object
    // stands for whatever element was found; null wouldn't match it.
    type('Valeur * (%)', '100.01');
    expect([findButton('Sauvegarder').disabled, screen.queryByText(/ne peut pas dépasser/)]).toMatchObject([
      true,
      {},
    ]);
    type('Valeur * (%)', valeur);
    await press('Sauvegarder');
  }
  // The comma of 12,5 has become a point, 100 itself is allowed, and the places count from zero.
  expect(remises()).toEqual([
    ['STAFF', 12.5, 0],
    ['AMIS', 100, 1],
  ]);
  await press('Modifier la remise : AMIS');
  // With a fixed amount the limit of 100 no longer holds, and the label of the value names the
  // currency instead of the percent sign.
  await choose('Type *', 'Montant fixe (CHF)');
  type('Valeur * (CHF)', '250');
  await press('Sauvegarder');
  await waitFor(() => expect(screen.getByText('250.00 CHF')).toBeTruthy());
  await press('Modifier la remise : STAFF');
  await press('Supprimer la remise');
  // The first press asks for deletion, this one confirms it.
  await press('Supprimer');
  // AMIS keeps its place 1: neither its own change nor the deletion of the other renumbers it.
  expect(remises()).toEqual([['AMIS', 250, 1]]);
});
