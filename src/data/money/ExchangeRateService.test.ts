/*
 * Checks that rates are refused when the answer is far too long or the address is plain http to
 * another machine.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { platform } from '../../platform/platform';
import { expectConsole } from '../../testing/expectConsole';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { ExchangeRateService } from './ExchangeRateService';

let register: TestRegister;
beforeEach(async () => {
  // A fresh register has no kept rates that could stand in, so each failure reaches the caller.
  register = await freshRegister();
});
afterEach(() => register.close());

test('a service that answers with a flood, or whose answers others could change, gives no rates', async () => {
  expectConsole('Erreur lors de la récupération des taux');
  const flood = createServer((_, response) => response.end('['.repeat(20_000_000))).listen(0, '127.0.0.1');
  // The port is chosen by the system and known only once the server listens.
  await once(flood, 'listening');
  const use = (exchangeRateAddress: string) => Object.assign(platform, { settings: { exchangeRateAddress } });
  use(`http://127.0.0.1:${(flood.address() as AddressInfo).port}`);
  await expect(ExchangeRateService.fetchExchangeRates()).rejects.toThrow('too long');
  // This one is refused for its address, before any request is sent; the loopback address above
  // was let through.
  use('http://rates.example');
  await expect(ExchangeRateService.fetchExchangeRates()).rejects.toThrow('https:');
  flood.close();
});
