/** A key by which people look for names: "Éclair" is found as "eclair", and stands beside it, before "Zeste". */
export function readingOrder(text: string): string {
  return text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase();
}
