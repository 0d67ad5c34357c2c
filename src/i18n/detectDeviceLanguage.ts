import { isLanguage, type Language } from './Language';

/** The device's language when the register speaks it, else French. Only the most preferred locale counts. */
export function detectDeviceLanguage(): Language {
  const [first = ''] = globalThis.navigator?.languages ?? [];
  const code = first.toLowerCase().split(/[-_]/)[0];
  return isLanguage(code) ? code : 'fr';
}
