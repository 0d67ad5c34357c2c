import type { TimConfig, TimTransaction, WorldlineTim } from '../../src/platform/WorldlineTim';

/** What becomes of a payment; a code of the SDK declines it. */
export type Fate =
  | 'paid'
  /** The card is charged, and the connection breaks before the register hears of it. */
  | 'answer lost'
  | { readonly declined: string };

type Charge = {
  readonly type: string;
  readonly amountCents: number;
  readonly currency: string;
  readonly tipAmountCents: number;
  state: 'pending' | 'committed' | 'rolled back';
};

/** The SDK of the Worldline terminals with a terminal behind it, whose guests a test plays. */
export function playWorldlineTerminal() {
  const listeners = new Set<{ readonly event: string; readonly hear: (payload: never) => void }>();
  let aborted = new AbortController();
  let isReady = false;

  const terminal = {
    /** Asked for each payment; the signal tells that the register wants it to end. */
    guest: (_charge: Charge, _aborted: AbortSignal): Fate | Promise<Fate> => 'paid',
    /** Every call of the register, in order; `startTransaction` with what it was given. */
    calls: [] as string[],
    config: null as TimConfig | null,
    charges: [] as Charge[],
    /** Calls that fail or wait, by name: what is given runs before the call does. */
    before: {} as { [C in keyof WorldlineTim]?: () => unknown },
    status: 'IDLE',
    /** Members of the next answers that differ from the usual. */
    answer: {} as Partial<TimTransaction>,
    emit(event: string, payload: object): void {
      for (const listener of [...listeners]) if (listener.event === event) listener.hear(payload as never);
    },
    sdk: {} as WorldlineTim,
  };

  async function call(name: keyof WorldlineTim, given = ''): Promise<void> {
    terminal.calls.push(name + given);
    await terminal.before[name]?.();
  }
  const settle = (state: Charge['state']) => {
    for (const charge of terminal.charges) if (charge.state === 'pending') charge.state = state;
  };

  terminal.sdk = {
    async initialize(config) {
      await call('initialize');
      terminal.config = config;
    },
    connect: () => call('connect'),
    async disconnect() {
      await call('disconnect');
      isReady = false;
      terminal.emit('WorldlineTim_disconnected', {});
    },
    login: () => call('login'),
    logout: () => call('logout'),
    async activate() {
      await call('activate');
      isReady = true;
    },
    deactivate: () => call('deactivate'),
    async dispose() {
      await call('dispose');
      isReady = false;
    },
    isReady: async () => isReady,
    async getTerminalStatus() {
      await terminal.before.getTerminalStatus?.();
      return { transactionStatus: terminal.status, connectionStatus: 'CONNECTED' };
    },
    async startTransaction(type, amountCents, currency, tipAmountCents, ...more) {
      await call(
        'startTransaction',
        `(${[type, amountCents, currency, tipAmountCents, ...more].join(', ')})`,
      );
      const charge: Charge = { type, amountCents, currency, tipAmountCents, state: 'pending' };
      aborted = new AbortController();
      terminal.emit('WorldlineTim_terminalStatusChanged', { displayContent: 'Présentez la carte' });
      const fate = await terminal.guest(charge, aborted.signal);
      if (typeof fate === 'object') return { result: 'FAILURE', resultCode: fate.declined };
      terminal.charges.push(charge);
      if (fate === 'answer lost') throw new Error('com.six.timapi.TimException: Connection lost');
      return {
        result: 'SUCCESS',
        pendingCommit: true,
        authorizedAmount: amountCents + tipAmountCents,
        tipAmount: tipAmountCents,
        currency,
        receipts: { client: 'CLIENT', merchant: 'COMMERCANT' },
        transactionRef: `T${terminal.charges.length}`,
        transSeq: 56 + terminal.charges.length,
        brandName: 'VISA',
        ...terminal.answer,
      };
    },
    async commit() {
      await call('commit');
      settle('committed');
    },
    async rollback() {
      await call('rollback');
      settle('rolled back');
    },
    async cancel() {
      await call('cancel');
      aborted.abort();
    },
    async balance() {
      await call('balance');
      return { success: true, receipts: { client: null, merchant: 'CLOTURE' } };
    },
    addListener(event, hear) {
      const listener = { event, hear };
      listeners.add(listener);
      return { remove: () => void listeners.delete(listener) };
    },
  };
  return terminal;
}
