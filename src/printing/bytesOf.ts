/** The bytes of a print, in which each character stands for one. */
export function bytesOf(content: string): Uint8Array {
  return Uint8Array.from(content, (character) => character.charCodeAt(0));
}
