import { TextError } from '../../i18n/TextError';
import { isSafeAddress } from '../../platform/isSafeAddress';
import { platform } from '../../platform/platform';

/** Where the back office listens; paths follow it, and begin with "/api/". */
export function backOfficeAddress(): string {
  const address = platform.settings.backOfficeAddress;
  if (!address) throw new TextError('services.sorvakCloud.noAddress');
  if (!isSafeAddress(address)) throw new TextError('services.sorvakCloud.unsafeAddress');
  return address;
}
