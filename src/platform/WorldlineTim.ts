/** How the SDK reaches the terminal, and what the terminal may do. */
export type TimConfig = {
  /** "broadcast" lets the SDK find the terminal in the local network, "fixedIp" takes the address. */
  readonly connectionMode: string;
  readonly terminalId: string;
  readonly integratorId: string;
  readonly ipAddress: string;
  readonly port: number;
  /** The register's own number: up to six digits, or empty. */
  readonly posId: string;
  /** Characters in a line of a receipt. */
  readonly printWidth: number;
  readonly tipAllowed: boolean;
  readonly dccAllowed: boolean;
  /** How long an approved transaction waits for `commit` before the terminal takes it back. */
  readonly commitTimeout: number;
};

/** What the SDK makes of a transaction. Amounts are in cents. */
export type TimTransaction = {
  /** "SUCCESS" when approved. */
  readonly result: string;
  /** Waits for `commit` or `rollback`. */
  readonly pendingCommit?: boolean;
  readonly authorizedAmount?: number | null;
  readonly tipAmount?: number | null;
  readonly currency?: string | null;
  readonly receipts?: { readonly client?: string | null; readonly merchant?: string | null } | null;
  readonly transactionRef?: string | null;
  readonly acqTransRef?: string | null;
  readonly sixTrxRefNum?: string | null;
  readonly transSeq?: number | string | null;
  readonly brandName?: string | null;
  readonly cvm?: string | null;
  readonly signatureRequired?: boolean | null;
  readonly errorMessage?: string | null;
  readonly resultCode?: string | null;
};

/** "IDLE" is the one transaction status that has a meaning here, in any letter case. */
export type TimStatus = {
  readonly transactionStatus?: string | null;
  readonly connectionStatus?: string | null;
  readonly managementStatus?: string | null;
};

export type TimBalance = {
  readonly success: boolean;
  readonly receipts?: { readonly client?: string | null; readonly merchant?: string | null } | null;
  readonly error?: string | null;
};

/** A file in which the terminal's SDK keeps its own log. */
export type NativeLogFile = {
  readonly name: string;
  /** In bytes. */
  readonly size: number;
  /** The part of the SDK that wrote it. */
  readonly source: string;
  readonly path: string;
};

/** The SDK of the Worldline terminals, which only their maker's hardware has. Every call may fail. */
export interface WorldlineTim {
  initialize(config: TimConfig): Promise<unknown>;
  connect(): Promise<unknown>;
  disconnect(): Promise<unknown>;
  login(): Promise<unknown>;
  logout(): Promise<unknown>;
  /** Opens the terminal's shift. */
  activate(): Promise<unknown>;
  deactivate(): Promise<unknown>;
  dispose(): Promise<unknown>;
  /** Whether the terminal can take a transaction now. */
  isReady(): Promise<boolean>;
  getTerminalStatus(): Promise<TimStatus>;
  /** Fails when the connection does; a refusal is an answer. */
  startTransaction(
    type: string,
    amountCents: number,
    currency: string,
    tipAmountCents: number,
    dccAllowed: boolean,
    tipAllowed: boolean,
    /** The number of the transaction that a "reversal" takes back. */
    reversalTransSeq: string | null,
  ): Promise<TimTransaction | null>;
  commit(): Promise<unknown>;
  rollback(): Promise<unknown>;
  /** The transaction under way then ends with an outcome of its own: it may still be approved. */
  cancel(): Promise<unknown>;
  balance(): Promise<TimBalance>;
  addListener(event: string, hear: (payload: never) => void): { remove(): void };
  getLogFiles?(): Promise<readonly NativeLogFile[] | null>;
  /** Writes a text among the machine's downloads, and answers its path. */
  saveToDownloads?(fileName: string, text: string): Promise<string>;
  /** Answers how many files it deleted. */
  clearNativeLogs?(): Promise<number | null>;
}
