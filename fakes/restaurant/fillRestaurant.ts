import { ConfigurationManagerService } from '../../src/data/ConfigurationManagerService';
import { InitializationService } from '../../src/data/InitializationService';
import { CashierPreloadService } from '../../src/data/preload/CashierPreloadService';
import { RealmService } from '../../src/data/RealmService';
import { seedConfigurations } from '../../src/data/seedConfigurations';
import type { SettingKey } from '../../src/data/settings/SETTINGS';
import { ConfigurationService } from '../../src/onboarding/import/ConfigurationService';
import { restaurantSuisse } from '../configurator/restaurantSuisse';
import { sellForWeeks } from './sales/sellForWeeks';
import { writeFloorPlan } from './writeFloorPlan';
import { writeMachines } from './writeMachines';
import { writeModes } from './writeModes';
import { writeOptions } from './writeOptions';
import { writeScreens } from './writeScreens';
import { writeSuites } from './writeSuites';

export type RestaurantOptions = {
  /** Where the restaurant's printers and its PIN pad are; `startMachines` plays them there. */
  readonly host?: string;
  /** How long it has been selling; 0 unless given. */
  readonly weeks?: number;
  /** When the last sale is made; now unless given. */
  readonly until?: Date;
};

const RAIL = ['floor_plan', 'search', 'open_drawer', 'reprint_last', 'toggle_order_type', 'print_note'];

const SETTINGS = {
  numero_tva: 'CHE-123.456.789 TVA',
  plan_salle_active: 'true',
  cashier_action_rail: JSON.stringify(RAIL.map((action) => ({ type: 'system', action }))),
  gestion_suites_active: 'true',
  niveaux_suite_libelles: JSON.stringify({ 1: 'Plats', 2: 'Desserts' }),
  show_price_on_article_buttons: 'true',
  // Read at arm's length on a standing screen.
  button_font_size: 'large',
  article_button_height: 'x2',
  cash_drawer_mode: 'facultatif',
} as const satisfies { readonly [K in SettingKey]?: string };

/**
 * Makes an inn by the lake of the open, empty register: its menu with options and screens, operators, payment
 * modes, tables, printers and a PIN pad, and some weeks of sales if asked for.
 */
export async function fillRestaurant({
  host = '127.0.0.1',
  weeks = 0,
  until,
}: RestaurantOptions = {}): Promise<void> {
  await InitializationService.initializeDefaults();
  await ConfigurationService.saveConfigurationToRealm(restaurantSuisse);
  const realm = RealmService.getRealm();
  realm.write(() => {
    seedConfigurations(realm);
    writeOptions(realm);
    writeScreens(realm);
    writeModes(realm);
    writeFloorPlan(realm);
    writeSuites(realm);
  });
  for (const [cle, valeur] of Object.entries(SETTINGS))
    ConfigurationManagerService.updateConfiguration(cle as keyof typeof SETTINGS, valeur);
  // Without a printer yet, no drawer opens for these sales.
  if (weeks > 0) await sellForWeeks(weeks, until);
  realm.write(() => writeMachines(realm, host));
  await CashierPreloadService.preloadCashierData();
}
