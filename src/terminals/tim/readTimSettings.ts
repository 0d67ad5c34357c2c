import { loadRealmConfig } from '../../data/loadRealmConfig';
import type { SettingKey } from '../../data/settings/SETTINGS';

const isOn = (cle: SettingKey) => ['true', '1'].includes(loadRealmConfig(cle) ?? '');

/** The terminal's settings with their usual values. Throws while the database isn't open. */
export function readTimSettings() {
  return {
    connectionMode: loadRealmConfig('tim_connection_mode') || 'broadcast',
    terminalId: loadRealmConfig('tim_terminal_id') || '',
    ipAddress: loadRealmConfig('tim_ip_address') || '',
    port: Number.parseInt(loadRealmConfig('tim_port') || '7784', 10),
    tipAllowed: isOn('tim_tip_allowed'),
    dccAllowed: isOn('tim_dcc_allowed'),
    commitTimeout: 20,
  };
}
