// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { ConfigurationManagerService } from '../data/ConfigurationManagerService';
import { InitializationService } from '../data/InitializationService';
import { DeviseService } from '../data/money/DeviseService';
import { RealmService } from '../data/RealmService';
import { TaxeService } from '../data/taxes/TaxeService';
import { UserInitializationService } from '../operators/UserInitializationService';
import { UserService } from '../operators/UserService';
import { AroundScreen } from '../testing/AroundScreen';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { OnboardingScreen } from './OnboardingScreen';

let register: TestRegister;
let isSetUp: boolean;

beforeEach(async () => {
  register = await freshRegister();
  isSetUp = false;
});
afterEach(async () => {
  cleanup();
  await register.close();
});

const open = () =>
  render(
    <OnboardingScreen
      onNavigateToCashier={() => {
        isSetUp = true;
      }}
    />,
    { wrapper: AroundScreen },
  );

test('a register for France gets euros, francs to take besides, French VAT and a manager', async () => {
  open();
  fireEvent.click(screen.getByText('France'));
  await waitFor(() => expect(isSetUp).toBe(true));
  expect(ConfigurationManagerService.getGeneralSettings()).toMatchObject({
    pays: 'FR',
    devise_defaut: 'EUR',
  });
  expect(DeviseService.getAllDevises().map(({ code, tauxChange }) => [code, tauxChange])).toEqual([
    ['EUR', 1],
    ['CHF', 0.95],
  ]);
  expect(TaxeService.getAllTaxes().map(({ taux }) => taux)).toEqual([20, 10, 5.5, 2.1, 0]);
  expect(UserService.getAllUsers().map(({ nom, hasPin }) => [nom, hasPin])).toEqual([['Manager', false]]);
});

const article = { libelle: 'Café', prix: 4.5, prixType: 'fixe', typeArticle: 'article', actif: true };
const sale = { numero: '1', statut: 'finalise', totalHT: 5, totalTVA: 0, totalTTC: 5 };

test.each([
  ['an article', 'Article', article],
  ['a sale', 'Ticket', sale],
] as const)('%s is only deleted on demand; then the chosen country holds', async (_, type, fields) => {
  const realm = RealmService.getRealm();
  await InitializationService.appliquerPaysEtDevise('CH');
  realm.write(() => void realm.create(type, { id: '1', dateCreation: new Date(), ...fields } as never));
  open();
  fireEvent.click(screen.getByText('France'));
  fireEvent.click(await screen.findByText('Annuler'));
  expect(realm.all(type).count()).toBe(1);
  expect(ConfigurationManagerService.getConfiguration('pays')).toBe('CH');
  await waitFor(() => expect(screen.queryByText('Annuler')).toBeNull());
  fireEvent.click(screen.getByText('France'));
  fireEvent.click(await screen.findByText('Supprimer'));
  await waitFor(() => expect(isSetUp).toBe(true));
  expect(realm.all(type).count()).toBe(0);
  expect(ConfigurationManagerService.getConfiguration('devise_defaut')).toBe('EUR');
});

test('where operators have PINs, only one who may manage them makes a new register of it', async () => {
  await UserInitializationService.initializeGroupsAndPermissionsOnly();
  UserService.createUser({ nom: 'Durand', prenom: 'Anne', pin: '4711', groupeId: 'manager' });
  UserService.createUser({ nom: 'Morel', prenom: 'Luc', pin: '1234' });
  open();
  const type = async (pin: string) => {
    await screen.findByText('Saisissez votre PIN');
    for (const digit of pin) fireEvent.click(screen.getByLabelText(`Chiffre ${digit}`));
    fireEvent.click(screen.getByText('Confirmer'));
  };
  fireEvent.click(screen.getByText('Suisse'));
  await type('1234');
  expect(await screen.findByText('PIN incorrect')).toBeTruthy();
  expect(isSetUp).toBe(false);
  await type('4711');
  await waitFor(() => expect(isSetUp).toBe(true));
});
