/** A tile tells its width to the name on it. Apart, because react-native's types don't know these styles. */
export const TELLS_WIDTH: object = { containerType: 'inline-size' };

/** A word that doesn't fit in this size is broken: nobody reads a smaller one. */
const LEAST = 10;

/** The size of a name, or a smaller one on a tile that would break its longest word. */
export function wholeWords(name: string, fontSize: number): object {
  const longest = Math.max(...name.split(/[\s/-]/).map((word) => word.length), 1);
  return { fontSize: `clamp(${LEAST}px, ${Math.round(155 / longest)}cqw, ${fontSize}px)` };
}
