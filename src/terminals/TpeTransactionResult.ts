/** The outcome of one transaction at a terminal. What a driver doesn't know is absent. */
export type TpeTransactionResult = {
  /** The terminal approved. */
  readonly success: boolean;
  readonly result: string;
  /** The transaction waits for `commit` or `rollback`. */
  readonly pendingCommit: boolean;
  /** In cents, like the tip. */
  readonly authorizedAmount?: number;
  readonly tipAmount?: number;
  readonly currency?: string;
  readonly receiptClient?: string | null;
  readonly receiptMerchant?: string | null;
  /** Stored with the payment: a refund needs it. */
  readonly transactionRef?: string | null;
  readonly acqTransRef?: string | null;
  readonly sixTrxRefNum?: string | null;
  /** The terminal's own number of the transaction: a reversal needs it. */
  readonly transSeq?: number | string | null;
  readonly brandName?: string | null;
  readonly cvm?: string | null;
  /** The guest must sign the merchant's receipt. */
  readonly signatureRequired?: boolean;
  readonly errorMessage?: string | null;
  readonly resultCode?: string | null;
  readonly approvalCode?: string | null;
  readonly maskedCardNumber?: string | null;
  readonly stan?: string | null;
  readonly terminalId?: string | null;
  /** On a failure: the terminal's answer was lost or unreadable, so the card may have been charged. */
  readonly answerLost?: boolean;
  /** On a failure: the terminal is silent, and has no payment. */
  readonly isSilent?: boolean;
  /** On a failure: nothing was asked, as an earlier payment needs a look first. */
  readonly isEarlier?: boolean;
};
