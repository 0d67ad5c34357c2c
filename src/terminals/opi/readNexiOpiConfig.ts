import { loadRealmConfig } from '../../data/loadRealmConfig';
import { meaningOf } from '../../data/settings/meaningOf';
import type { SettingKey } from '../../data/settings/SETTINGS';

/** How the register and its Nexi terminal reach each other. */
export type NexiOpiConfig = {
  readonly ipAddress: string;
  /** Where the terminal takes requests. */
  readonly port: number;
  /** Where the register hears what the terminal wants shown or printed. */
  readonly port1: number;
  /** The register's name at the terminal. */
  readonly workstationId: string;
};

export function isSameConfig(one: NexiOpiConfig, other: NexiOpiConfig): boolean {
  return (['ipAddress', 'port', 'port1', 'workstationId'] as const).every(
    (name) => one[name] === other[name],
  );
}

/** The terminal's settings with their usual values; an address has none. Throws while the database isn't open. */
export function readNexiOpiConfig(): NexiOpiConfig {
  const read = (cle: SettingKey) => meaningOf(cle, loadRealmConfig(cle));
  return {
    ipAddress: read('nexi_ip_address'),
    port: Number.parseInt(read('nexi_port'), 10),
    port1: Number.parseInt(read('nexi_port_channel1'), 10),
    workstationId: read('nexi_workstation_id'),
  };
}
