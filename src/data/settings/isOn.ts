import { ConfigurationManagerService } from '../ConfigurationManagerService';
import { meaningOf, type SwitchKey } from './meaningOf';

/** Whether a switch is on, stored or not. Never throws. */
export const isOn = (cle: SwitchKey): boolean =>
  meaningOf(cle, ConfigurationManagerService.getConfiguration(cle)) === 'true';
