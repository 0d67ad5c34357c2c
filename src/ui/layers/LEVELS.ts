/** What lies above what; within a level, the later opened is above. */
export const LEVELS = {
  /** Speaks of the screen, and waits below every dialog. */
  notice: 1,
  dialog: 2,
  confirmation: 3,
  /** Questions of the whole register, answerable above any dialog. */
  question: 4,
  toast: 5,
  /** Lies on all that comes next, as it goes with the next tap. */
  success: 6,
} as const;

export type Level = keyof typeof LEVELS;
