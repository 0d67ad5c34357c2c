/** What dish names are written with: ideographs, their punctuation, and Latin signs of the same width. */
const PRINTED = /^[\u3000-\u3029\u4e00-\u9fa5\uff01-\uff5e\uffe0-\uffe5]$/;

let codes: Map<number, readonly [lead: number, trail: number]> | undefined;

/** The platform knows the table in the other direction only; turning it round takes some milliseconds. */
function readCodes(): typeof codes & {} {
  const pairs: [lead: number, trail: number][] = [];
  for (let lead = 0x81; lead <= 0xfe; lead++)
    for (let trail = 0x40; trail <= 0xfe; trail++) if (trail !== 0x7f) pairs.push([lead, trail]);
  const characters = new TextDecoder('gbk')
    .decode(Uint8Array.from(pairs.flatMap((pair) => [...pair, 0x0a])))
    .split('\n');
  const known = new Map<number, readonly [number, number]>();
  for (const [at, character] of characters.entries())
    if (PRINTED.test(character)) known.set(character.codePointAt(0)!, pairs[at]!);
  return known;
}

/** The two bytes by which a printer in its Chinese mode knows the character, or null. */
export function gbkBytesForChar(character: string): readonly [lead: number, trail: number] | null {
  codes ??= readCodes();
  return codes.get(character.codePointAt(0) ?? 0) ?? null;
}

export function isGbkEncodable(character: string): boolean {
  return gbkBytesForChar(character) !== null;
}
