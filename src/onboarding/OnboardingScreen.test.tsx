// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { ConfigurationManagerService } from '../data/ConfigurationManagerService';
import { RealmService } from '../data/RealmService';
import { TaxeService } from '../data/taxes/TaxeService';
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

test('a register for France gets euros, French VAT and a manager', async () => {
  open();
  fireEvent.click(screen.getByText('France'));
  await waitFor(() => expect(isSetUp).toBe(true));
  expect(ConfigurationManagerService.getGeneralSettings()).toMatchObject({
    pays: 'FR',
    devise_defaut: 'EUR',
  });
  expect(TaxeService.getAllTaxes().map(({ taux }) => taux)).toEqual([20, 10, 5.5, 2.1, 0]);
  expect(UserService.getAllUsers().map(({ nom, hasPin }) => [nom, hasPin])).toEqual([['Manager', false]]);
});

test('stored sales are only deleted on demand', async () => {
  const realm = RealmService.getRealm();
  realm.write(() =>
    realm.create('Ticket', {
      id: 't',
      numero: '1',
      statut: 'finalise',
      dateCreation: new Date(),
      totalHT: 5,
      totalTVA: 0,
      totalTTC: 5,
    }),
  );
  open();
  fireEvent.click(screen.getByText('Suisse'));
  fireEvent.click(await screen.findByText('Annuler'));
  expect(realm.all('Ticket').count()).toBe(1);
  await waitFor(() => expect(screen.queryByText('Annuler')).toBeNull());
  fireEvent.click(screen.getByText('Suisse'));
  fireEvent.click(await screen.findByText('Supprimer'));
  await waitFor(() => expect(isSetUp).toBe(true));
  expect(realm.all('Ticket').count()).toBe(0);
});
