import { ConfigurationManagerService } from '../ConfigurationManagerService';
import { meaningOf } from './meaningOf';
import type { SettingKey } from './SETTINGS';

/** What the setting means now, whether it is stored or not. Never throws. */
export const readSetting = (cle: SettingKey): string =>
  meaningOf(cle, ConfigurationManagerService.getConfiguration(cle));
