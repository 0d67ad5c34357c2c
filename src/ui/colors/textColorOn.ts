const DARK = '#0D121B';
const LIGHT = '#FFFFFF';

/** How bright a colour looks, from 0 to 1; "#RRGGBB" only, anything else counts as dark. */
function luminanceOf(color: string): number {
  const [r = 0, g = 0, b = 0] = (/^#([\da-f]{6})$/i.exec(color)?.[1]?.match(/../g) ?? []).map((part) => {
    const share = Number.parseInt(part, 16) / 255;
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * r + 0.7152 * g + 0.0722 * b;
}

/** The colour, dark or white, that is best read on this one. */
export function textColorOn(background: string): string {
  const luminance = luminanceOf(background) + 0.05;
  return 1.05 / luminance > luminance / (luminanceOf(DARK) + 0.05) ? LIGHT : DARK;
}
