/** What the Worldline payment app says of a payment, or what stands for it where it said nothing. */
export type WpiResponse = {
  /** "WPI_RESULT_SUCCESS" when approved. */
  readonly result: string;
  readonly errorCondition?: string;
  /** Why it failed, for the cashier. */
  readonly remark?: string;
  readonly receipt?: { readonly formatted?: { readonly client?: string; readonly merchant?: string } };
  readonly actionCode?: string;
  readonly timestamp?: string;
  readonly applicationLabel?: string;
  readonly brandName?: string;
  /** A refund needs it. */
  readonly paymentSolutionReference?: string;
  readonly terminalIdentifier?: string;
  /** In cents, like the tip. */
  readonly authorizedAmount?: number;
  readonly tipAmount?: number;
  /** On a failure: the answer was lost or unreadable, so the card may have been charged. */
  readonly answerLost?: boolean;
};
