import { loadRealmConfig } from '../../data/loadRealmConfig';
import type { SettingKey } from '../../data/settings/SETTINGS';
import type { NexiOpiConfig } from './NexiOpiConfig';

/** The terminal's settings with their usual values; an address has none. Throws while the database isn't open. */
export function readNexiOpiConfig(): NexiOpiConfig {
  const read = (cle: SettingKey, otherwise: string) => loadRealmConfig(cle) || otherwise;
  return {
    ipAddress: read('nexi_ip_address', ''),
    port: Number.parseInt(read('nexi_port', '4100'), 10),
    port1: Number.parseInt(read('nexi_port_channel1', '4102'), 10),
    workstationId: read('nexi_workstation_id', 'POS1'),
  };
}
