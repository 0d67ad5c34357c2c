/** What lies above what; within a level, the later opened is above. */
export const LEVELS = {
  /** On top only while nothing else is open, and what waits for that needn't wait for it. */
  notice: 1,
  dialog: 2,
  confirmation: 3,
  /** Questions of the whole register, answerable above any dialog. */
  question: 4,
  toast: 5,
} as const;

export type Level = keyof typeof LEVELS;
