import { escPosCommands } from './escPosCommands';

const { alignLeft, bold, boldOff, fontSize1, fontSize2, smallFont, normalFont, underlineOn, underlineOff } =
  escPosCommands;

/**
 * What stands before and after the text. Spaces move it, because a printer that centres by itself would centre a
 * text that is filled up to the line already.
 */
const STYLES = {
  normal: { before: alignLeft, after: '' },
  bold: { before: alignLeft + bold, after: boldOff },
  center: { before: alignLeft, after: '', spaces: 0.5 },
  centerBold: { before: alignLeft + bold, after: boldOff, spaces: 0.5 },
  small: { before: smallFont, after: normalFont },
  smallBold: { before: smallFont + bold, after: boldOff + normalFont },
  underline: { before: underlineOn, after: underlineOff },
  doubleHeightBold: { before: alignLeft + bold + fontSize2, after: fontSize1 + boldOff },
  centerDoubleHeightBold: {
    before: alignLeft + bold + fontSize2,
    after: fontSize1 + boldOff,
    spaces: 0.5,
  },
  rightDoubleHeightBold: { before: alignLeft + bold + fontSize2, after: fontSize1 + boldOff, spaces: 1 },
} satisfies Record<string, { before: string; after: string /** Share of the free room. */; spaces?: number }>;

export type TextStyle = keyof typeof STYLES;

/** An unknown style leaves the text plain. */
export function styled(text: string, style: string, width: number): string {
  if (!Object.hasOwn(STYLES, style)) return text;
  const {
    before,
    after,
    spaces = 0,
  }: { before: string; after: string; spaces?: number } = STYLES[style as TextStyle];
  return before + ' '.repeat(Math.max(0, Math.floor((width - text.length) * spaces))) + text + after;
}
