import { platform } from '../../platform/platform';
import { PROFILE_LOGO } from '../client/forgetCatalogue';
import type { ProfileValues } from './ProfileValues';

/** The picture above receipts, as printers take it. */
export const LOGO = 'ticket_logo_escpos_base64';

/** A profile without a logo removes the former one only if it also switches logos off. */
export async function storeLogo(values: ProfileValues): Promise<void> {
  const logo = values[LOGO];
  const isOn = values.ticket_logo_enabled;
  if (typeof logo === 'string' && logo.trim()) return platform.keyValue.set(PROFILE_LOGO, logo.trim());
  const isOff = isOn === false || (typeof isOn === 'string' && isOn !== 'true');
  if (!logo && isOff) await platform.keyValue.remove(PROFILE_LOGO);
}
