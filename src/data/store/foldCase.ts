/** Upper and lower case alike, accents as written, however they were typed. */
export function foldCase(text: string): string {
  return text.normalize('NFC').toLowerCase();
}
