/** How the sale screen is laid out and what it offers. */
export type CashierSettings = {
  readonly gridSettings: { readonly columns: number; readonly rows: number };
  readonly featureSettings: {
    readonly tableManagementEnabled: boolean;
    readonly takeawayModeEnabled: boolean;
    readonly showActionsOnArticles: boolean;
    readonly defaultOrderType: 'dineIn' | 'takeAway';
    readonly autoSelectDineInOnTable: boolean;
    readonly compactModeEnabled: boolean;
  };
  /** Where the ticket panel stands. */
  readonly ticketPosition: string;
};
