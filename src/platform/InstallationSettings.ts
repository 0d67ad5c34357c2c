/**
 * What an installation decides outside the register's own settings pages. The device reads each from its
 * `settings.json` or from the environment: `configuratorAddress` there is `QUILLORA_CONFIGURATOR_ADDRESS`.
 */
export const INSTALLATION_SETTINGS = [
  /** Where newer versions of the register are offered; "https:" like the others that matter. */
  'appStoreAddress',
  /** Of a program that stands for the apps which the register opens, where the machine has none. */
  'appsAddress',
  /** An "https:" address; "http:" for a back office on this machine only. */
  'backOfficeAddress',
  /** Of the service that keeps copies of the sales; "https:" like the one before. */
  'cloudBackupAddress',
  /** What that service expects of every register. */
  'cloudBackupKey',
  'configuratorAddress',
  'exchangeRateAddress',
  /** What the back office encrypts the operators' PINs with; at least 16 characters. */
  'pinSecret',
  /** 64 hexadecimal digits that the registers of one business share and know each other by. Without it none links. */
  'meshSecret',
  /** Where a machine with several networks meets the others, such as "wlan0"; its first one unless given. */
  'networkAdapter',
  /** Opens the reseller's tool, which can't be opened without it. */
  'resellerPassword',
  /** The name by which links find the Yavin payment app. */
  'yavinAppHost',
] as const;

export type InstallationSettings = { readonly [S in (typeof INSTALLATION_SETTINGS)[number]]?: string };
