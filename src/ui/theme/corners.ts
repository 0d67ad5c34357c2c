import { borderRadius } from './borderRadius';

/** `control` for what is pressed or typed into, `card` for cards and tiles, `panel` for lists and dialogs. */
export const corners = {
  control: borderRadius.md,
  card: borderRadius.lg,
  panel: borderRadius.xl,
  round: borderRadius.full,
} as const;
