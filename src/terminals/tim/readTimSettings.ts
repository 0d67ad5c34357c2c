/*
 * Reads the stored settings for the terminal and gives them the types a connection needs: the port
 * as a number, the two permissions as booleans.
 */
import { loadRealmConfig } from '../../data/loadRealmConfig';
import { meaningOf } from '../../data/settings/meaningOf';
import type { SettingKey } from '../../data/settings/SETTINGS';
import { parseBooleanConfig } from '../parseBooleanConfig';

/** The terminal's settings with their usual values. Throws while the database isn't open. */
export function readTimSettings() {
  // meaningOf puts the usual value in place of what isn't stored; the permissions below go through
  // parseBooleanConfig instead.
  const read = (cle: SettingKey) => meaningOf(cle, loadRealmConfig(cle));
  return {
    connectionMode: read('tim_connection_mode'),
    terminalId: read('tim_terminal_id'),
    ipAddress: read('tim_ip_address'),
    port: Number.parseInt(read('tim_port'), 10),
    tipAllowed: parseBooleanConfig(loadRealmConfig('tim_tip_allowed')),
    dccAllowed: parseBooleanConfig(loadRealmConfig('tim_dcc_allowed')),
    commitTimeout: 20,
  };
}
