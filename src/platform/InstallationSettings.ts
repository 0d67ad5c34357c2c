/**
 * What an installation decides outside the register's own settings pages. The device reads each from its
 * `settings.json` or from the environment: `configuratorAddress` there is `QUILLORA_CONFIGURATOR_ADDRESS`.
 */
export const INSTALLATION_SETTINGS = [
  'backOfficeAddress',
  'configuratorAddress',
  'exchangeRateAddress',
] as const;

export type InstallationSettings = { readonly [S in (typeof INSTALLATION_SETTINGS)[number]]?: string };
