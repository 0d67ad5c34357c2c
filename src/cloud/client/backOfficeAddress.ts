import { TextError } from '../../i18n/TextError';
import { platform } from '../../platform/platform';

/** Where the back office listens; paths follow it, and begin with "/api/". */
export function backOfficeAddress(): string {
  const address = platform.settings.backOfficeAddress;
  if (!address) throw new TextError('services.sorvakCloud.noAddress');
  if (!isSafe(address)) throw new TextError('services.sorvakCloud.unsafeAddress');
  return address;
}

/** Tokens and sales go there, so nobody on the way may read them. */
function isSafe(address: string): boolean {
  if (!URL.canParse(address)) return false;
  const { protocol, hostname } = new URL(address);
  const isOwnMachine = hostname === 'localhost' || hostname === '[::1]' || /^127(\.\d+){3}$/.test(hostname);
  return protocol === 'https:' || (protocol === 'http:' && isOwnMachine);
}
