import { ConfigurationManagerService } from '../ConfigurationManagerService';
import { meaningOf, type TextSettingKey } from './meaningOf';

/** What the setting means now, whether it is stored or not. Never throws. A switch is read by `isOn`. */
export const readSetting = (cle: TextSettingKey): string =>
  meaningOf(cle, ConfigurationManagerService.getConfiguration(cle));
