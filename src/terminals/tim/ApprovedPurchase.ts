/** What a later reversal needs to know of a purchase. */
export type ApprovedPurchase = {
  readonly amountCents: number;
  readonly currency: string;
  readonly transactionRef: string | null;
  readonly sixTrxRefNum: string | null;
  readonly transSeq: string | null;
  readonly createdAt: Date;
};
