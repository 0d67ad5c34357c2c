import { addFontFace } from './addFontFace';
import emoji from './emoji/emoji.woff2?url';

const TEXT = import.meta.glob<string>('/node_modules/@fontsource/kanit/files/kanit-latin*.woff2', {
  eager: true,
  import: 'default',
  query: '?url',
});
/** Digits of equal width, so that amounts stand under each other and don't jump when they change. */
const FIGURES = import.meta.glob<string>('./figures/*.woff2', {
  eager: true,
  import: 'default',
  query: '?url',
});

const NAMES: Record<string, string> = {
  100: 'Thin',
  200: 'ExtraLight',
  300: 'Light',
  400: 'Regular',
  500: 'Medium',
  600: 'SemiBold',
  700: 'Bold',
  800: 'ExtraBold',
  900: 'Black',
};

const LATIN =
  'U+0-FF,U+131,U+152-153,U+2BB-2BC,U+2C6,U+2DA,U+2DC,U+304,U+308,U+329,U+2000-206F,U+20AC,U+2122,U+2191,U+2193,U+2212,U+2215,U+FEFF,U+FFFD';
const LATIN_EXTENDED =
  'U+100-2BA,U+2BD-2C5,U+2C7-2CC,U+2CE-2D7,U+2DD-2FF,U+1D00-1DBF,U+1E00-1E9F,U+1EF2-1EFF,U+20A0-20AB,U+20AD-20C0,U+2113,U+2C60-2C7F,U+A720-A7FF';
const DIGITS = 'U+30-39';
const EMOJI = 'U+26A0,U+2705,U+FE0F,U+1F1E6-1F1FF,U+1F310,U+1F4A1';

/** Gives each Kanit face a name of its own, such as "Kanit-Bold", as the styles ask for it. */
export function addKanit(): void {
  for (const [path, url] of Object.entries(TEXT)) {
    const [, extended, weight, style] = /kanit-latin(-ext)?-(\d+)-(\w+)\.woff2$/.exec(path)!;
    const name = style === 'italic' ? `${NAMES[weight!]}Italic`.replace('Regular', '') : NAMES[weight!];
    addFontFace(`Kanit-${name}`, url, extended ? LATIN_EXTENDED : LATIN);
  }
  // Added last: where the characters of two files overlap, the later one is taken.
  for (const [path, url] of Object.entries(FIGURES)) {
    const weight = /(\d+)\.woff2$/.exec(path)![1]!;
    addFontFace(`Kanit-${NAMES[weight]}`, url, DIGITS);
    addFontFace(`Kanit-${NAMES[weight]}`, emoji, EMOJI);
  }
}
