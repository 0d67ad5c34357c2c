/** A tile tells its width to the name on it. Apart, because react-native's types don't know these styles. */
export const TELLS_WIDTH: object = { containerType: 'inline-size' };

/** The size of a name, or a smaller one on a tile that would break its longest word. */
export function wholeWords(name: string, fontSize: number): object {
  const longest = Math.max(...name.split(/[\s/-]/).map((word) => word.length), 1);
  return { fontSize: `min(${fontSize}px, ${Math.round(155 / longest)}cqw)` };
}
