import { isOn } from '../data/settings/isOn';
import { platform } from '../platform/platform';
import { CHINESE_OFF, CHINESE_ON } from './chineseMode';

const LOGO = 'sorvak_ticket_logo_escpos_base64';

/** The bytes of Chinese characters are what the printer knows them by; no other encoding may touch them. */
function encoded(content: string): string {
  const [start = '', ...parts] = content.split(CHINESE_ON);
  const runs = parts.map((part) => {
    const end = part.includes(CHINESE_OFF) ? part.indexOf(CHINESE_OFF) : part.length;
    return CHINESE_ON + part.slice(0, end) + utf8(part.slice(end));
  });
  return utf8(start) + runs.join('');
}

function utf8(text: string): string {
  return Array.from(new TextEncoder().encode(text), (byte) => String.fromCharCode(byte)).join('');
}

/** The logo's bytes; empty, after `message` in the console, when they can't be read. */
async function logoBytes(message: string): Promise<string> {
  try {
    return atob(await EscPosLogoService.getBase64());
  } catch (error) {
    console.warn(message, error);
    return '';
  }
}

/** The picture above receipts, in bytes that the back office made for printers. */
export const EscPosLogoService = {
  /** Empty when there is none, or when it is switched off. */
  async getBase64(): Promise<string> {
    try {
      if (!isOn('ticket_logo_enabled')) return '';
      return (await platform.keyValue.get(LOGO)) ?? '';
    } catch {
      return '';
    }
  },

  /** What printers inside terminals take: the logo as it is, and the text in UTF-8. */
  async buildPayloadBase64(content: string, withLogo = false): Promise<string> {
    const logo = withLogo ? await logoBytes('Logo ESC/POS invalide, impression sans logo:') : '';
    return btoa(logo + encoded(content ?? ''));
  },

  /** For all other printers. */
  async prependToContent(content: string): Promise<string> {
    return (await logoBytes('[EscPosLogo] Impossible de préfixer le logo ESC/POS:')) + (content ?? '');
  },
};
