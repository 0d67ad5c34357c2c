/*
 * Puts the active currency together from the configured default code and the currency records.
 */
import { ConfigurationManagerService } from '../ConfigurationManagerService';
import { remembered } from '../remembered';
import type { DeviseActive } from './DeviseActive';
import { findDevise } from './findDevise';
import { pasPourDevise } from './pasPourDevise';

/** Null as long as the register has no default currency. */
export const readDeviseActive = remembered(['Configuration', 'Devise'], (): DeviseActive | null => {
  const code = ConfigurationManagerService.getConfiguration('devise_defaut');
  if (!code) return null;
  // Without a record, or with an empty symbol, the code itself is shown. The step needs no record,
  // but only 'CHF' in capitals gives 0.05.
  return { code, symbole: findDevise(code)?.symbole || code, pas: pasPourDevise(code) };
});
