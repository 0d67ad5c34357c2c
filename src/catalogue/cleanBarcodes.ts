/** Barcodes as spreadsheets write them, such as `=(7610000000017)`, without what surrounds the code. */
export function cleanBarcodes(written: readonly unknown[]): string[] {
  return written
    .filter((code) => typeof code === 'string')
    .map((code) => code.trim().replace(/^=/, '').trim())
    .map((code) => (code.startsWith('(') && code.endsWith(')') ? code.slice(1, -1).trim() : code))
    .filter(Boolean);
}
