import { once } from 'node:events';
import { createServer, type ServerResponse } from 'node:http';
import { text } from 'node:stream/consumers';
import { listenAgain } from '../listenAgain';
import { ownAddress } from '../ownNetwork';

export type YavinRequest = {
  /** In cents, like the tip. */
  readonly amount: number;
  readonly giftAmount: number;
  /** "debit", "refund" or "reversal". */
  readonly transactionType: string;
  readonly reference: string;
  readonly idempotentUuid: string;
};

/** What becomes of a payment: the guest pays, or the bank or the line are against it. */
export type Fate =
  | 'paid'
  /** The card is charged, and the connection breaks before the register hears of it. */
  | 'answer lost'
  /** The card is charged, and the register never hears of it on a connection that stays. */
  | 'silence'
  | { readonly declined: string }
  /** The card is charged, and the register hears this. */
  | { readonly says: string; readonly status?: number };

type Held = {
  readonly payment: YavinRequest;
  readonly abort: AbortController;
  readonly fate: Promise<Fate>;
  isOver: boolean;
};

/** Every Yavin terminal has this one. */
const PORT = 16125;

/** A Yavin terminal in the local network, with guests that a test or a person plays. */
export async function startYavinTerminal({
  host = ownAddress(),
  guest = (_payment: YavinRequest, _aborted: AbortSignal): Fate | Promise<Fate> => 'paid',
} = {}) {
  const terminal = {
    host,
    guest,
    /** What the guests' cards were really charged. */
    charges: [] as YavinRequest[],
    /** The body of every request for a payment, as it came. */
    requests: [] as string[],
    /** Takes the terminal off the network, and back; its guests stay. */
    leave: close,
    comeBack,
    close,
  };
  const payments = new Map<string, Held>();

  function take(payment: YavinRequest): Held {
    const abort = new AbortController();
    const aborted = once(abort.signal, 'abort').then((): Fate => ({ declined: 'Annulé' }));
    const decided = (async () => terminal.guest(payment, abort.signal))();
    const fate = Promise.race([aborted, decided]).then((outcome) => {
      held.isOver = true;
      if (typeof outcome === 'string' || 'says' in outcome) terminal.charges.push(payment);
      return outcome;
    });
    const held: Held = { payment, abort, fate, isOver: false };
    payments.set(payment.idempotentUuid, held);
    return held;
  }

  async function pay(payment: YavinRequest, response: ServerResponse): Promise<unknown> {
    // A key that it knows is answered with the payment that it holds, and nobody is charged again.
    const known = payments.get(payment.idempotentUuid);
    const fate = await (known ?? take(payment)).fate;
    if (typeof fate === 'object' && 'declined' in fate) {
      return response.end(JSON.stringify({ status: 'ko', error: fate.declined }));
    }
    if (!known) {
      if (fate === 'answer lost') return response.destroy();
      if (fate === 'silence') return;
      if (typeof fate === 'object') return response.writeHead(fate.status ?? 200).end(fate.says);
    }
    const receipts = { clientCardTicket: 'CLIENT', merchantCardTicket: 'COMMERCANT' };
    const transaction = { transactionId: `Y-${payment.idempotentUuid}`, currencyCode: 'CHF', scheme: 'VISA' };
    response.end(
      JSON.stringify({ status: 'ok', ...(known?.payment ?? payment), ...transaction, ...receipts }),
    );
  }

  const server = createServer(async (request, response) => {
    const body = await text(request);
    switch (request.url) {
      case '/localapi/v4/ping':
        return response.end('{"status":"ok"}');
      case '/localapi/v4/abort': {
        const held = payments.get(JSON.parse(body).idempotentUuid);
        const isRunning = held !== undefined && !held.isOver;
        held?.abort.abort();
        return response.end(JSON.stringify({ status: isRunning ? 'ok' : 'ko' }));
      }
      case '/localapi/v4/payment':
        terminal.requests.push(body);
        return pay(JSON.parse(body), response);
      default:
        return response.writeHead(404).end();
    }
  });
  await comeBack();

  function comeBack(): Promise<void> {
    return listenAgain(server, PORT, host);
  }

  function close(): void {
    server.close();
    server.closeAllConnections();
  }

  return terminal;
}
