/** What lies above what; within a level, the later opened is above. */
export const LEVELS = {
  /** Only shows how things stand, and waits below every dialog. */
  notice: 1,
  dialog: 2,
  confirmation: 3,
  /** What the register does by itself: nobody is at work in there. */
  upkeep: 4,
  /** Questions of the whole register, answerable above any dialog. */
  question: 5,
  /** Lies on all that comes next, as it goes with the next tap. */
  success: 6,
  toast: 7,
} as const;

export type Level = keyof typeof LEVELS;
