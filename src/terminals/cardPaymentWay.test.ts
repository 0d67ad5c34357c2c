/*
 * Checks that the way a card payment is taken follows first from the payment mode and then from
 * the register's `tpe_model` setting. Each case writes the setting into a fresh register before it
 * asks.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { ConfigurationManagerService } from '../data/ConfigurationManagerService';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { cardPaymentWay } from './cardPaymentWay';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(() => register.close());

// The setting matters for worldline_tim alone: taponmobile stays itself beside nexi_opi, while an
// empty or unknown model such as "another" falls back to worldline_tim.
test.each([
  [false, 'worldline_tim', 'nexi_opi', null],
  [true, null, 'nexi_opi', null],
  [true, 'cheque', 'nexi_opi', null],
  [true, 'taponmobile', 'nexi_opi', 'taponmobile'],
  [true, 'zazivedor', '', 'zazivedor'],
  [true, 'worldline_tim', '', 'worldline_tim'],
  [true, 'worldline_tim', 'another', 'worldline_tim'],
  [true, 'worldline_tim', 'nexi_opi', 'nexi_opi'],
  [true, 'worldline_tim', 'yavin_local', 'yavin_local'],
])(
  'a mode with a terminal %s of type %s at a register set up for "%s" pays by %s',
  (tpeEnabled, tpeType, model, way) => {
    ConfigurationManagerService.updateConfiguration('tpe_model', model);
    expect(cardPaymentWay({ tpeEnabled, tpeType })).toBe(way);
  },
);
