import type { SettingKey } from '../../data/settings/SETTINGS';

/** The settings that hold the rail's tiles and whether it is open. */
export const RAIL_CONFIG_KEYS = [
  'cashier_action_rail',
  'cashier_action_rail_open',
] as const satisfies readonly SettingKey[];
