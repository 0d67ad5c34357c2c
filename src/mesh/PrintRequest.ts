/** What a print is for; decides how long it is worth printing. */
export type PrintJobKind = 'ticket' | 'note' | 'production' | 'report' | 'drawer';

/** A print for the register that the printer hangs on. */
export type PrintRequest = {
  readonly targetDeviceId: string;
  readonly imprimanteId: string;
  readonly kind: PrintJobKind;
  readonly content: string;
  readonly copies: number;
  /** Handed over again, perhaps after a restart, it is still printed once; made here unless given. */
  readonly jobId?: string;
  /** Stays here, for what the operator is told of the job later. */
  readonly contexte?: Readonly<Record<string, unknown>>;
};
