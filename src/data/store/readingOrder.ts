const IS_ACCENTED = /[^ -~]/;

/** A key by which people look for names: "Éclair" is found as "eclair", and stands beside it, before "Zeste". */
export function readingOrder(text: string): string {
  // Most names have no accents, and a search goes through all of them with each key.
  const plain = IS_ACCENTED.test(text) ? text.normalize('NFD').replace(/\p{M}/gu, '') : text;
  return plain.toLowerCase();
}
