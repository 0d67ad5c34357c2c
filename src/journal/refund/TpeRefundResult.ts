/** How giving the card money of a ticket back has ended. */
export type TpeRefundResult = {
  readonly success: boolean;
  /** There was nothing to give back; no terminal was asked. */
  readonly skipped?: boolean;
  /** A reversal takes the payment itself back, a credit is a new transaction. */
  readonly type: 'credit' | 'reversal' | null;
  readonly amountCents: number;
  readonly modePaiementId?: string | null;
  readonly receiptClient?: unknown;
  readonly receiptMerchant?: unknown;
  readonly transactionRef?: string | null;
  readonly terminalIdentifier?: string | null;
  /** The terminal's own number of the refund. */
  readonly transSeq?: number | string | null;
  readonly brandName?: string | null;
  readonly authorizedAmount?: number | null;
  /** Under which the refund is stored, so that it is stored once. */
  readonly paiementId?: string;
  /** On a failure, for the operator. */
  readonly error?: string;
  /** On a failure: nobody knows whether the money went back. */
  readonly answerLost?: boolean;
};
