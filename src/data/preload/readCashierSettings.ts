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
  const count = (cle: Key, otherwise: number) => Number.parseInt(values.get(cle) ?? '', 10) || otherwise;
  const isOnUnlessOff = (cle: Key) => values.get(cle) !== 'false';
  const isOffUnlessOn = (cle: Key) => values.get(cle) === 'true';
  return {
    gridSettings: { columns: count('grid_columns', 5), rows: count('grid_rows', 4) },
    featureSettings: {
      tableManagementEnabled: isOnUnlessOff('table_management_enabled'),
      takeawayModeEnabled: isOnUnlessOff('takeaway_mode_enabled'),
      showActionsOnArticles: isOffUnlessOn('show_actions_on_articles'),
      defaultOrderType: values.get('default_order_type') === 'takeAway' ? 'takeAway' : 'dineIn',
      autoSelectDineInOnTable: isOnUnlessOff('auto_select_dine_in_on_table'),
      compactModeEnabled: isOffUnlessOn('cashier_compact_mode'),
    },
    ticketPosition: values.get('ticket_position') ?? 'right',
  };
}
