import { meaningOf } from '../settings/meaningOf';
import type { SettingKey } from '../settings/SETTINGS';

/** The settings that the sale screen is drawn by; it follows their changes. */
export const CASHIER_CONFIG_KEYS = [
  'grid_columns',
  'grid_rows',
  'table_management_enabled',
  'takeaway_mode_enabled',
  'show_actions_on_articles',
  'default_order_type',
  'auto_select_dine_in_on_table',
  'ticket_position',
  'cashier_compact_mode',
  'article_button_height',
  'button_font_size',
  'show_price_on_article_buttons',
] as const satisfies readonly SettingKey[];

/** How the sale screen is laid out and what it offers. */
export type CashierSettings = {
  readonly gridSettings: { readonly columns: number; readonly rows: number };
  readonly featureSettings: {
    readonly tableManagementEnabled: boolean;
    readonly takeawayModeEnabled: boolean;
    readonly showActionsOnArticles: boolean;
    readonly defaultOrderType: 'dineIn' | 'takeAway';
    readonly autoSelectDineInOnTable: boolean;
    readonly compactModeEnabled: boolean;
  };
  /** Where the ticket panel stands. */
  readonly ticketPosition: string;
};

type Key = (typeof CASHIER_CONFIG_KEYS)[number];

/** The sale screen's settings from the texts that are stored; what is missing or makes no sense gets its default. */
export function readCashierSettings(values: ReadonlyMap<string, string>): CashierSettings {
  const read = (cle: Key) => meaningOf(cle, values.get(cle));
  const isOn = (cle: Key) => read(cle) === 'true';
  return {
    gridSettings: {
      columns: Number.parseInt(read('grid_columns'), 10),
      rows: Number.parseInt(read('grid_rows'), 10),
    },
    featureSettings: {
      tableManagementEnabled: isOn('table_management_enabled'),
      takeawayModeEnabled: isOn('takeaway_mode_enabled'),
      showActionsOnArticles: isOn('show_actions_on_articles'),
      defaultOrderType: read('default_order_type') === 'takeAway' ? 'takeAway' : 'dineIn',
      autoSelectDineInOnTable: isOn('auto_select_dine_in_on_table'),
      compactModeEnabled: isOn('cashier_compact_mode'),
    },
    ticketPosition: read('ticket_position'),
  };
}
