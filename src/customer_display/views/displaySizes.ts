/** As a part of the window's shorter side, and the least and most of it. */
const SIZES = {
  /** What the guest owes or gets back. */
  featured: [0.155, 48, 112],
  total: [0.075, 30, 54],
  line: [0.038, 19, 30],
  label: [0.026, 14, 22],
  welcome: [0.08, 28, 64],
  badge: [0.13, 56, 104],
  /** Around the panel, and within it. */
  gap: [0.035, 16, 40],
} as const;

export type DisplaySizes = Readonly<Record<keyof typeof SIZES, number>>;

/** Sizes that are read from two metres, on a small screen as on a large one. */
export function displaySizes(width: number, height: number): DisplaySizes {
  const side = Math.min(width, height);
  const sized = Object.entries(SIZES).map(([name, [part, least, most]]) => [
    name,
    Math.round(Math.min(most, Math.max(least, side * part))),
  ]);
  return Object.fromEntries(sized);
}
