import { spacing } from '../theme/spacing';

/** How large the keys of a dialog are: a low window keeps room for what stands around them. */
export function keySizeOf(windowHeight: number) {
  if (windowHeight >= 720) return { minHeight: 72, fontSize: 28, lineHeight: 36, padding: 8, gap: 6 };
  if (windowHeight >= 580) return { minHeight: 58, fontSize: 24, lineHeight: 32, padding: 6, gap: 6 };
  return { minHeight: 48, fontSize: 22, lineHeight: 30, padding: 4, gap: spacing.xs };
}
