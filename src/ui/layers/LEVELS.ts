/** What lies above what; within a level, the later opened is above. */
export const LEVELS = {
  dialog: 1,
  confirmation: 2,
  /** Questions of the whole register, answerable above any dialog. */
  question: 3,
  toast: 4,
} as const;

export type Level = keyof typeof LEVELS;
