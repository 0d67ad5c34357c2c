/*
 * Checks what a register holds after its first setup and after a change of country, through the
 * services themselves. Settings, rates and sales share one register, which is built anew before
 * each test and closed after it. The first tests follow a country to its currency, its VAT label
 * and the exchange rates, up to the refusal once a sale is finalised. The later ones cover the
 * start of the accounting day, which is stored as text among the same settings.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { ConfigurationManagerService } from './ConfigurationManagerService';
import { AccountingDayService } from './dates/AccountingDayService';
import { InitializationService } from './InitializationService';
import { DeviseService } from './money/DeviseService';
import { getDeviseActive } from './money/getDeviseActive';
import { RealmService } from './RealmService';
import type { SettingKey } from './settings/SETTINGS';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(async () => {
  vi.restoreAllMocks();
  await register.close();
});

/**
 * Rates by currency code, so that the order of the currencies doesn't matter to a comparison.
 */
const taux = () => Object.fromEntries(DeviseService.getAllDevises().map((d) => [d.code, d.tauxChange]));
const settings = (...keys: SettingKey[]) =>
  keys.map((cle) => ConfigurationManagerService.getConfiguration(cle));

test('a new register gets what it lacks and keeps what it has', async () => {
  ConfigurationManagerService.updateConfiguration('code_caisse', '');
  ConfigurationManagerService.updateConfiguration('pays', 'FR');
  expect(InitializationService.needsInitialization()).toBe(true);
  expect(await InitializationService.initializeDefaults()).toBe(true);
  expect(InitializationService.needsInitialization()).toBe(false);
  // Each setting is filled by itself: the country FR stays, and the currency still becomes CHF, as
  // nothing derives one from the other here.
  expect(settings('code_caisse', 'devise_defaut', 'pays')).toEqual(['1', 'CHF', 'FR']);
  expect(taux()).toEqual({ CHF: 1, EUR: 0.95 });
});

test('another country brings its currency, and rates that fit it', async () => {
  await InitializationService.initializeDefaults();
  expect(getDeviseActive()).toEqual({ code: 'CHF', symbole: 'CHF', pas: 0.05 });
  expect(await InitializationService.appliquerPaysEtDevise('FR')).toBe(true);
  expect(settings('pays', 'devise_defaut', 'tva_entreprise')).toEqual(['FR', 'EUR', 'TVA FR']);
  // Rates are relative to the currency in force, which stands at 1 itself. With EUR in force it is
  // CHF that gets another value.
  expect(taux()).toEqual({ CHF: 1.05, EUR: 1 });
  expect(getDeviseActive()).toEqual({ code: 'EUR', symbole: '€', pas: 0.01 });
  // Writing the setting alone, without a change of country, has to turn the rates round as well.
  ConfigurationManagerService.updateConfiguration('devise_defaut', 'CHF');
  expect(taux()).toEqual({ CHF: 1, EUR: 0.95 });
});

test('a country chosen on an empty register brings its currency and the other one', async () => {
  // DE has no tax pack of its own. The country is stored as given, while currency and VAT label
  // are the Swiss ones.
  expect(await InitializationService.appliquerPaysEtDevise('DE')).toBe(true);
  expect(settings('pays', 'devise_defaut', 'tva_entreprise')).toEqual(['DE', 'CHF', 'TVA CHE']);
  expect(taux()).toEqual({ CHF: 1, EUR: 0.95 });
});

test('the country is refused once something was sold, and answered truly when it can’t be stored', async () => {
  const logged = expectConsole('Changement de pays refusé', 'Erreur lors du changement de pays');
  await InitializationService.initializeDefaults();
  const unchanged = () => {
    // The VAT label is null because the first setup doesn't write it; only a change of country
    // does.
    expect(settings('pays', 'devise_defaut', 'tva_entreprise')).toEqual(['CH', 'CHF', null]);
    expect(taux()).toEqual({ CHF: 1, EUR: 0.95 });
  };
  // Anything but text can't be stored.
  expect(await InitializationService.appliquerPaysEtDevise(12 as unknown as string)).toBe(false);
  // No sale exists yet, so the lock lets this call through and it is the write that fails. None of
  // the three settings may be left half changed.
  unchanged();

  // The lock only asks whether a ticket with the status `finalise` exists; amounts of 0 are
  // enough.
  const realm = RealmService.getRealm();
  realm.write(() =>
    realm.create('Ticket', {
      id: 't',
      numero: '1',
      dateCreation: new Date(),
      statut: 'finalise',
      totalHT: 0,
      totalTVA: 0,
      totalTTC: 0,
    }),
  );
  expect(InitializationService.isDeviseLocked()).toBe(true);
  expect(await InitializationService.appliquerPaysEtDevise('FR')).toBe(false);
  unchanged();
  expect(logged.at(-1)).toBe('Changement de pays refusé : des ventes existent déjà sur cette caisse.');
});

test('the accounting day keeps midnight, and takes five o’clock for what it can’t read', async () => {
  expectConsole('Erreur lors du chargement des paramètres de journée comptable');
  // Hour 0 is falsy, so a default applied with `||` would turn midnight into another hour.
  expect(await AccountingDayService.saveSettings({ hour: 0, minute: 0 })).toBe(true);
  expect(AccountingDayService.getSettings()).toEqual({ hour: 0, minute: 0 });
  for (const stored of ['{"hour":"5","minute":30}', 'null', '5 h', '']) {
    ConfigurationManagerService.updateConfiguration(AccountingDayService.CONFIG_KEY, stored);
    // The settings are replaced as a whole: the valid minute 30 of the first text is dropped
    // together with its hour.
    expect(AccountingDayService.getSettings()).toEqual({ hour: 5, minute: 0 });
  }
});

// The day ends one minute before it starts, and the end wraps round midnight: 00:00 gives 23:59.
test.each([
  [5, 0, '05:00', '04:59'],
  [5, 30, '05:30', '05:29'],
  [0, 0, '00:00', '23:59'],
])('an accounting day from %i:%i', (hour, minute, start, end) => {
  expect(AccountingDayService.formatTime(hour, minute)).toBe(start);
  expect(AccountingDayService.formatEndTime(hour, minute)).toBe(end);
});

// Hours go from 0 to 23 and minutes from 0 to 59, and both must be there.
test.each([
  [{ hour: 0, minute: 0 }, true],
  [{ hour: 23, minute: 59 }, true],
  [{ hour: 24, minute: 0 }, false],
  [{ hour: 5, minute: 60 }, false],
  [{ hour: -1, minute: 0 }, false],
  [{ hour: 5 }, false],
  [null, false],
])('an accounting day %o: %s', (settings, valid) => {
  expect(AccountingDayService.validateSettings(settings)).toBe(valid);
});
