/** The outcome of a payment at a Yavin terminal or in the Yavin payment app. Amounts are in cents. */
export type YavinPaymentResult = {
  readonly success: boolean;
  readonly status: 'SUCCESS' | 'FAILURE';
  readonly transactionId?: string;
  /** The key by which the terminal knows the payment. */
  readonly idempotentUuid?: string;
  readonly amount?: number;
  readonly timestamp?: string;
  readonly currency?: string;
  readonly scheme?: string;
  readonly paymentApplication?: unknown;
  /** The guest's receipt and the shop's: texts, or as the terminal puts them together. */
  readonly clientCardTicket?: unknown;
  readonly merchantCardTicket?: unknown;
  readonly reference?: string;
  /** The tip. */
  readonly giftAmount?: number;
  readonly error?: string;
  /** The cashier ended it, and not the terminal or the guest. */
  readonly userCancelled?: boolean;
  /** On a failure: the answer was lost or unreadable, so the card may have been charged. */
  readonly answerLost?: boolean;
  /** On a failure: this request never reached the terminal. It says nothing of an earlier one with the same key. */
  readonly neverSent?: boolean;
};
