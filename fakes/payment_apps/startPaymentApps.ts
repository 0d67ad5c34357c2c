import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { json } from 'node:stream/consumers';
import type { Activity, ActivityResult } from '../../src/platform/StartActivity';

export type AppPayment = {
  readonly app: 'Worldline' | 'Yavin';
  readonly isRefund: boolean;
  /** In cents, like the tip. */
  readonly amount: number;
  readonly tip: number;
  /** What the register asked, as the app got it. */
  readonly request: Readonly<Record<string, unknown>>;
};

/** What becomes of a payment. */
export type Fate =
  | 'paid'
  /** The card is charged, and the app comes back without a word. */
  | 'no answer'
  /** The card is charged, and the app ends so that nobody hears of it. */
  | 'crash'
  /** The card is charged, and what comes back is no answer of an app. */
  | 'nonsense'
  | { readonly declined: string }
  /** The card is charged, and the app comes back with this. */
  | ActivityResult;

function read({ action, data, extras }: Activity): AppPayment | null {
  if (action === 'com.worldline.payment.action.PROCESS_TRANSACTION') {
    const request = JSON.parse(extras?.WPI_REQUEST ?? '');
    const isRefund = extras?.WPI_SERVICE_TYPE === 'WPI_SVC_REFUND';
    const { requestedAmount: amount, tipAmount: tip = 0 } = request;
    return { app: 'Worldline', isRefund, amount, tip, request };
  }
  if (action !== 'android.intent.action.VIEW' || !data?.startsWith('yavin://')) return null;
  const request = JSON.parse(new URL(data).searchParams.get('data') ?? '');
  const { amount, giftAmount: tip, transactionType } = request;
  return { app: 'Yavin', isRefund: transactionType === 'refund', amount, tip, request };
}

function answerOf({ app, amount, tip, request }: AppPayment, declined: string | null, count: number) {
  const receipts = { client: 'CLIENT', merchant: 'COMMERCANT' };
  if (app === 'Worldline') {
    const outcome = declined
      ? { result: 'WPI_RESULT_FAILURE', remark: declined }
      : {
          result: 'WPI_RESULT_SUCCESS',
          receipt: { formatted: receipts },
          brandName: 'VISA',
          paymentSolutionReference: `W${count}`,
          authorizedAmount: amount + tip,
          tipAmount: tip,
        };
    return { extras: { WPI_RESPONSE: JSON.stringify(outcome) } };
  }
  const { idempotentUuid, reference } = request;
  const outcome = declined
    ? { status: 'ko', error: declined }
    : {
        status: 'ok',
        ...{ transactionId: `Y${count}`, idempotentUuid, reference, amount, giftAmount: tip },
        ...{ scheme: 'VISA', clientCardTicket: receipts.client, merchantCardTicket: receipts.merchant },
      };
  return { extras: { response: JSON.stringify(outcome) } };
}

/** The payment apps of a phone, for a register that has none; a test or a person plays the guests. */
export async function startPaymentApps({
  port = 0,
  guest = (_payment: AppPayment): Fate | Promise<Fate> => 'paid',
} = {}) {
  const apps = {
    guest,
    /** For the installation setting `appsAddress`. */
    address: '',
    /** What the guests' cards were really charged, or got back. */
    charges: [] as AppPayment[],
    async close(): Promise<void> {
      server.close();
      server.closeAllConnections();
      if (server.listening) await once(server, 'close');
    },
  };

  const server = createServer(async (request, response) => {
    const payment = read((await json(request)) as Activity);
    if (!payment) return response.writeHead(404).end();
    const fate = await apps.guest(payment);
    const declined = typeof fate === 'object' && 'declined' in fate ? fate.declined : null;
    if (declined === null) apps.charges.push(payment);
    if (fate === 'crash') return response.destroy();
    if (fate === 'nonsense') return response.end('<html>');
    const isUsual = fate === 'paid' || declined !== null;
    const result = isUsual ? answerOf(payment, declined, apps.charges.length) : fate;
    response.end(JSON.stringify(result === 'no answer' ? {} : result));
  }).listen(port, '127.0.0.1');
  await once(server, 'listening');
  apps.address = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`;
  return apps;
}
