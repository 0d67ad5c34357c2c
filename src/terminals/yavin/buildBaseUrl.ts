import { stripAndNormalizeHost } from './stripAndNormalizeHost';

/** Where the terminal answers; null without an address. */
export function buildBaseUrl(host: string): string | null {
  const address = stripAndNormalizeHost(host);
  return address ? `http://${address}:16125/localapi/v4` : null;
}
