/*
 * Tests what a start writes into a register: the tip modes and the default settings. It then
 * checks that further starts neither add rows nor overwrite what was chosen. The two steps in
 * start() run in the same order each time, first filling in what is missing, then correcting what
 * is there.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { ConfigurationManagerService } from './ConfigurationManagerService';
import { DefaultConfigService } from './DefaultConfigService';
import { formatMontant } from './money/formatMontant';
import { RealmService } from './RealmService';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(() => register.close());

function start() {
  DefaultConfigService.initializeDefaultConfigurations();
  DefaultConfigService.fixExistingConfigurations();
}

test('a first start gives the tip modes and the default settings, once', async () => {
  // Four starts in a row: if a later one added its rows again, the counts below would be higher.
  for (let starts = 0; starts < 4; starts++) {
    await RealmService.init();
    start();
  }
  const realm = RealmService.getRealm();
  expect(
    realm
      .all('ModePaiement')
      .toArray()
      .map((mode) => mode.ordre),
  ).toEqual([900, 901]);
  expect(realm.all('Configuration').count()).toBe(13);
  expect(realm.all('Devise').count()).toBe(0);
  // No currency record exists at this point, and the amount still gets two decimals and CHF.
  expect(formatMontant(12.5)).toBe('12.50 CHF');
  expect(ConfigurationManagerService.getConfiguration('cashier_action_rail')).toBe(
    '[{"type":"system","action":"search"},{"type":"system","action":"open_drawer"},' +
      '{"type":"system","action":"reprint_last"},{"type":"system","action":"toggle_order_type"}]',
  );
});

test('settings that are there stay, but for a former number of rows that nobody has chosen', () => {
  const { getConfiguration, updateConfiguration } = ConfigurationManagerService;
  // Written before the first start, so the defaults meet a row that exists and must leave it
  // alone.
  updateConfiguration('cash_drawer_mode', 'obligatoire');
  start();
  const realm = RealmService.getRealm();
  realm.write(() => {
    // Set on the row itself, a '4' doesn't count as chosen and the next start puts '2' back. The
    // same '4' written through updateConfiguration below stays.
    realm.all('Configuration').where({ cle: 'grid_rows' }).first()!.valeur = '4';
  });
  start();
  expect(getConfiguration('cash_drawer_mode')).toBe('obligatoire');
  expect(getConfiguration('grid_rows')).toBe('2');
  updateConfiguration('grid_rows', '4');
  start();
  expect(getConfiguration('grid_rows')).toBe('4');
});
