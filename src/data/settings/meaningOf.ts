import type { SettingKey } from './SETTINGS';

/** What can only be on or off, and what holds while nothing usable is stored. */
const SWITCHES = {
  show_price_on_article_buttons: true,
  cashier_action_rail_open: false,
  table_management_enabled: true,
  takeaway_mode_enabled: true,
  force_profile_on_ticket: false,
  auto_select_dine_in_on_table: true,
  show_actions_on_articles: false,
  cashier_compact_mode: false,
  auto_logout_after_ticket: false,
  auto_finalize_keep_open_on_change: false,
  refund_libre_taponmobile_enabled: false,
  plan_salle_active: false,
  gestion_suites_active: false,
  auto_print_ticket: true,
  ticket_logo_enabled: false,
  print_total_ttc_eur_enabled: false,
  dallas_badge_enabled: false,
} as const satisfies Readonly<Partial<Record<SettingKey, boolean>>>;

export type SwitchKey = keyof typeof SWITCHES;
export type TextSettingKey = Exclude<SettingKey, SwitchKey>;

/** What any other setting means while nothing usable is stored: an empty text unless it is named here. */
const DEFAULTS: Readonly<Partial<Record<SettingKey, string>>> = {
  pays: 'CH',
  grid_columns: '5',
  grid_rows: '4',
  ticket_position: 'right',
  article_button_height: 'normal',
  button_font_size: 'normal',
  cash_drawer_mode: 'desactive',
  default_order_type: 'dineIn',
  auto_finalize_delay: '3',
  tpe_model: 'worldline_tim',
  tim_connection_mode: 'broadcast',
  tim_port: '7784',
  // Earlier versions also stored a 1.
  tim_tip_allowed: 'false',
  tim_dcc_allowed: 'false',
  nexi_port: '4100',
  nexi_port_channel1: '4102',
  nexi_workstation_id: 'POS1',
  afficheur_theme: 'light',
  afficheur_accent_color: '#1968F1',
  dallas_badge_prefix: 'QLB',
  dallas_badge_off_token: 'OFF',
};

const isSwitch = (cle: SettingKey): cle is SwitchKey => Object.hasOwn(SWITCHES, cle);

/** What a stored text means, or what holds in its place: a switch is on or off, and a number counts something. */
export function meaningOf(cle: SettingKey, stored: string | null | undefined): string {
  if (isSwitch(cle)) return stored === 'true' || stored === 'false' ? stored : String(SWITCHES[cle]);
  const otherwise = DEFAULTS[cle] ?? '';
  const isUsable = /^\d+$/.test(otherwise) ? Number.parseInt(stored ?? '', 10) > 0 : Boolean(stored);
  return isUsable ? stored! : otherwise;
}
