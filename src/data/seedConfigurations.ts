import { RealmService } from './RealmService';
import { meaningOf } from './settings/meaningOf';
import { SETTINGS } from './settings/SETTINGS';
import type { ObjectStore } from './store/ObjectStore';

const RAIL = ['search', 'open_drawer', 'reprint_last', 'toggle_order_type'];

/** The settings that every register has from its first start; null for one that then means what it does without a row. */
const FIRST = {
  grid_columns: null,
  grid_rows: '2',
  ticket_position: null,
  cashier_action_rail: JSON.stringify(RAIL.map((action) => ({ type: 'system', action }))),
  cashier_action_rail_open: 'true',
  table_management_enabled: null,
  cash_drawer_mode: null,
  takeaway_mode_enabled: null,
  force_profile_on_ticket: null,
  default_order_type: null,
  auto_select_dine_in_on_table: null,
  afficheur_theme: null,
  afficheur_accent_color: null,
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
  for (const cle of Object.keys(FIRST) as (keyof typeof FIRST)[]) {
    if (present.has(cle)) continue;
    realm.create('Configuration', {
      id: RealmService.generateUUID(),
      cle,
      valeur: meaningOf(cle, FIRST[cle]),
      type: 'string',
      ...SETTINGS[cle],
      obligatoire: false,
      dateCreation,
    });
  }
}
