/** What a Yavin terminal or payment app says of a payment. Everything may be missing, and ids may be numbers. */
export type YavinAnswer = {
  readonly status?: unknown;
  readonly success?: unknown;
  readonly transactionId?: unknown;
  readonly idempotentUuid?: unknown;
  readonly amount?: unknown;
  readonly currencyCode?: unknown;
  readonly scheme?: unknown;
  readonly paymentApplication?: unknown;
  readonly clientCardTicket?: unknown;
  readonly merchantCardTicket?: unknown;
  readonly reference?: unknown;
  readonly giftAmount?: unknown;
  readonly transactionType?: unknown;
  readonly error?: unknown;
  readonly message?: unknown;
};
