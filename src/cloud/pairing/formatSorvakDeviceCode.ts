export const SORVAK_OTP_LEN = 8;
export const SORVAK_CODE_PREFIX = 'QL-';

/** The signs of a code in what was typed or pasted, with or without its prefix. */
export function readCodeSigns(text: string): string {
  const signs = text.toUpperCase().replace(/[^A-Z0-9]/g, '');
  const isWhole = signs.length === SORVAK_OTP_LEN + 2 && signs.startsWith('QL');
  return (isWhole ? signs.slice(2) : signs).slice(0, SORVAK_OTP_LEN);
}

/** The code as the back office shows it; empty unless it is complete. */
export function formatSorvakDeviceCode(signs: string): string {
  if (signs.length !== SORVAK_OTP_LEN) return '';
  return `${SORVAK_CODE_PREFIX}${signs.slice(0, 4)}-${signs.slice(4)}`.toUpperCase();
}
