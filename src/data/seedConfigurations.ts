import { RealmService } from './RealmService';
import { SETTINGS } from './settings/SETTINGS';
import type { ObjectStore } from './store/ObjectStore';

const RAIL = ['search', 'open_drawer', 'reprint_last', 'toggle_order_type'];

/** The settings that every register has from its first start. */
const DEFAULTS = {
  grid_columns: '5',
  grid_rows: '2',
  ticket_position: 'right',
  cashier_action_rail: JSON.stringify(RAIL.map((action) => ({ type: 'system', action }))),
  cashier_action_rail_open: 'true',
  table_management_enabled: 'true',
  cash_drawer_mode: 'desactive',
  takeaway_mode_enabled: 'true',
  force_profile_on_ticket: 'false',
  default_order_type: 'dineIn',
  auto_select_dine_in_on_table: 'true',
  afficheur_theme: 'light',
  afficheur_accent_color: '#1968F1',
} as const;

/** Adds the default settings that are missing. Runs inside the caller's write transaction. */
export function seedConfigurations(realm: ObjectStore): void {
  const present = new Set(
    realm
      .all('Configuration')
      .toArray()
      .map((row) => row.cle),
  );
  const dateCreation = new Date();
  for (const cle of Object.keys(DEFAULTS) as (keyof typeof DEFAULTS)[]) {
    if (present.has(cle)) continue;
    realm.create('Configuration', {
      id: RealmService.generateUUID(),
      cle,
      valeur: DEFAULTS[cle],
      type: 'string',
      ...SETTINGS[cle],
      obligatoire: false,
      dateCreation,
    });
  }
}
