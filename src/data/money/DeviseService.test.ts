/*
 * Runs the currencies against a fresh register and a local HTTP server that plays the rate
 * service. A test that fetches puts its own handler into `answer`, and the server looks it up at
 * each request, so the service can change its behaviour halfway. The tests follow one register
 * through several states: their steps build on each other and must keep their order.
 */
import { createServer, type RequestListener } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { expectConsole } from '../../testing/expectConsole';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { ConfigurationManagerService } from '../ConfigurationManagerService';
import { RealmService } from '../RealmService';
import { DeviseService } from './DeviseService';
import { formatMontant } from './formatMontant';
import { arrondiDevise } from './getDeviseActive';
import { updateRatesDaily } from './updateRatesDaily';

let register: TestRegister;
let answer: RequestListener;
const server = createServer((request, response) => answer(request, response));

beforeEach(async () => {
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening));
  vi.stubEnv('QUILLORA_EXCHANGE_RATE_ADDRESS', `http://127.0.0.1:${(server.address() as AddressInfo).port}/`);
  register = await freshRegister();
});

afterEach(async () => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
  await register.close();
  // `close` calls back only when no connection is left, so those kept alive are ended first.
  server.closeAllConnections();
  await new Promise((closed) => server.close(closed));
});

const setDefault = (code: string) => ConfigurationManagerService.updateConfiguration('devise_defaut', code);
const taux = () => Object.fromEntries(DeviseService.getAllDevises().map((d) => [d.code, d.tauxChange]));

test('amounts are written in the active currency, whose symbol may change at any time', () => {
  expect(formatMontant(12.375)).toBe('12.38 CHF');
  // The franc is paid in steps of 0.05: 0.024 lies below half a step and gives 0, while 0.025 is
  // just half and goes up.
  expect([arrondiDevise(0.024), arrondiDevise(0.025)]).toEqual([0, 0.05]);
  DeviseService.initializeDefaultDevises();
  setDefault('EUR');
  expect(formatMontant(3, { position: 'prefixe' })).toBe('€ 3.00');
  expect(formatMontant(3, { codeDevise: 'CHF' })).toBe('3.00 CHF');
  // No record exists for JPY here, so its code stands in for the symbol.
  expect(formatMontant(3, { codeDevise: 'JPY' })).toBe('3.00 JPY');

  const realm = RealmService.getRealm();
  realm.write(() => {
    realm.all('Devise').where({ code: 'EUR' }).first()!.symbole = 'Eur';
  });
  expect(formatMontant(3)).toBe('3.00 Eur');
  realm.write(() => realm.deleteAll('Devise'));
  expect(formatMontant(3)).toBe('3.00 EUR');
  // Without a stored default, the currency is the franc again.
  realm.write(() => realm.deleteAll('Configuration'));
  expect(formatMontant(3)).toBe('3.00 CHF');
});

// 2.675 is held in binary as slightly less and ends in 67; 0.125 is held exactly, so its half goes
// up. What can't be read as a number is written as zero.
test.each([
  ['12.5', '12.50 CHF'],
  ['douze', '0.00 CHF'],
  [null, '0.00 CHF'],
  [Number.NaN, '0.00 CHF'],
  [2.675, '2.67 CHF'],
  [0.125, '0.13 CHF'],
  [-0.001, '-0.00 CHF'],
  [12345678.9, '12345678.90 CHF'],
])('%s is written %s', (montant, written) => {
  expect(formatMontant(montant)).toBe(written);
});

test('currencies are added, converted and started anew', () => {
  expectConsole('Devise non trouvée', 'Devise source ou cible non trouvée');
  // The code is stored in capitals, and a rate of 0 becomes 1.
  DeviseService.createDevise({ code: 'usd', libelle: 'Dollar', symbole: '$', tauxChange: 0 });
  expect(taux()).toEqual({ USD: 1 });
  expect(() => DeviseService.deleteDevise('none')).toThrow('Devise non trouvée');
  // No record for GBP exists yet: asking for the default currency creates it.
  setDefault('GBP');
  expect(DeviseService.getDefaultDevise()).toMatchObject({ code: 'GBP', symbole: '£', tauxChange: 1 });

  setDefault('EUR');
  DeviseService.forceInitializeDefaultDevises();
  expect(DeviseService.getAllDevises().map((d) => [d.code, d.tauxChange, d.ordre])).toEqual([
    ['EUR', 1, 0],
    ['CHF', 0.95, 1],
  ]);
  // 10 × 0.95 / 1 = 9.5, and small letters find the currency as well. USD went with the fresh
  // start, so its amount comes back as it was.
  expect(DeviseService.convertirMontant(10, 'chf', 'EUR')).toBe(9.5);
  expect(DeviseService.convertirMontant(10, 'USD', 'EUR')).toBe(10);
});

test('rates are fetched for the active currency; the last ones stand in for a day', async () => {
  expectConsole('Erreur HTTP: 503');
  DeviseService.initializeDefaultDevises();
  for (const code of ['JPY', 'GBP']) {
    DeviseService.createDevise({ code, libelle: code, symbole: code, tauxChange: 7 });
  }
  const asked: unknown[] = [];
  answer = (request, response) => {
    asked.push(request.url);
    response.end('{"base":"CHF","rates":{"CHF":1,"EUR":1.06,"JPY":167.3,"GBP":0}}');
  };
  expect(await DeviseService.updateExchangeRates()).toBe(true);
  expect(asked).toEqual(['/v4/latest/CHF']);
  // The service tells what one franc buys, the register keeps what one unit costs in francs: 1 /
  // 1.06 gives 0.94 and 1 / 167.3 gives 0.005977. The 0 for GBP is no usable rate, so its 7 stays.
  const updated = { CHF: 1, EUR: 0.94, JPY: 0.005977, GBP: 7 };
  expect(taux()).toEqual(updated);

  answer = (_, response) => response.writeHead(503).end();
  expect(await DeviseService.updateExchangeRates()).toBe(true);
  expect(taux()).toEqual(updated);

  // The kept rates are based on CHF. For EUR they are dropped instead of used, so the failure
  // reaches the caller and no date of a last update remains.
  setDefault('EUR');
  await expect(DeviseService.updateExchangeRates()).rejects.toThrow('Erreur HTTP: 503');
  expect(await DeviseService.getLastExchangeRateUpdate()).toBeNull();
});

test('a register that is never switched off has new rates every day, if it wants them', async () => {
  // `setTimeout` stays real, since requests to the server take real time.
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] });
  DeviseService.initializeDefaultDevises();
  let asked = 0;
  answer = (_, response) => {
    asked++;
    // The nth answer says n euros for a franc, so the stored rate tells which answer came last: 1,
    // then 0.5, then 0.33.
    response.end(`{"rates":{"EUR":${asked}}}`);
  };
  expect(await DeviseService.autoSyncExchangeRates()).toBe(false);
  await DeviseService.setAutoSyncEnabled(true);

  const end = updateRatesDaily();
  await vi.waitFor(() => expect(taux().EUR).toBe(1));
  const hour = 60 * 60 * 1000;
  vi.setSystemTime(Date.now() + 22 * hour);
  expect(await DeviseService.autoSyncExchangeRates()).toBe(false);
  // Setting the clock fires no timer, advancing does. The two hours complete the 24 after which
  // rates are old.
  vi.setSystemTime(Date.now() + hour);
  vi.advanceTimersByTime(hour);
  await vi.waitFor(() => expect(taux().EUR).toBe(0.5));
  end();

  // The clock was ahead, and is right again.
  vi.setSystemTime(Date.now() - 1000 * hour);
  // Rates dated in the future count as old. Otherwise this register would wait 1000 hours for new
  // ones.
  expect(await DeviseService.autoSyncExchangeRates()).toBe(true);
  expect(taux().EUR).toBe(0.33);
});
