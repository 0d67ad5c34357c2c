import { loadRealmConfig } from '../../data/loadRealmConfig';
import { parseBooleanConfig } from '../parseBooleanConfig';

/** The terminal's settings with their usual values. Throws while the database isn't open. */
export function readTimSettings() {
  return {
    connectionMode: loadRealmConfig('tim_connection_mode') || 'broadcast',
    terminalId: loadRealmConfig('tim_terminal_id') || '',
    ipAddress: loadRealmConfig('tim_ip_address') || '',
    port: Number.parseInt(loadRealmConfig('tim_port') || '7784', 10),
    tipAllowed: parseBooleanConfig(loadRealmConfig('tim_tip_allowed')),
    dccAllowed: parseBooleanConfig(loadRealmConfig('tim_dcc_allowed')),
    commitTimeout: 20,
  };
}
