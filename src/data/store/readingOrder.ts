/** A key that puts names in the order in which people look for them: "Éclair" beside "eclair", before "Zeste". */
export function readingOrder(text: string): string {
  return text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase();
}
