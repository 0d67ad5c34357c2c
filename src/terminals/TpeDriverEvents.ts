/** What a driver tells while it works. */
export type TpeDriverEvents = {
  connectCompleted: { readonly connected?: boolean };
  transactionCompleted: object;
  /** What stands on the terminal's screen now. */
  terminalStatusChanged: { readonly displayContent?: string; readonly textLines?: readonly object[] };
  /** `ticketType` is "MerchantReceipt" on the merchant's copy. */
  receiptReceived: {
    readonly type: string;
    readonly text: string;
    readonly textLines: readonly object[];
    readonly requestSignature: string;
    readonly requestIdentification: string;
    readonly ticketType: string;
  };
  /** The terminal asks for something to be shown, printed or typed. */
  deviceRequest: object;
  disconnected: { readonly error?: string };
  error: object;
  balanceCompleted: object;
  commitCompleted: object;
};
