/** What the guest sees of a sale. What is absent stays empty. */
export type CustomerDisplayContent = {
  readonly items?: readonly { readonly libelle: string; readonly quantity: number; readonly total: number }[];
  readonly total?: number;
  readonly amountPaid?: number;
  readonly change?: number;
  readonly welcomeMessage?: string;
  readonly welcomeSub?: string;
  readonly highlightAmountDue?: boolean;
  readonly amountDue?: number;
};
