/** The currency of every amount in the register. */
export type DeviseActive = {
  readonly code: string;
  /** Written beside amounts. */
  readonly symbole: string;
  /** The smallest amount that can be paid. */
  readonly pas: number;
};
