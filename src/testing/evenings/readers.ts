import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { startPaymentApps } from '../../../fakes/payment_apps/startPaymentApps';
import { startPinPad } from '../../../fakes/pin_pad/startPinPad';
import { playWorldlineTerminal } from '../../../fakes/worldline_terminal/playWorldlineTerminal';
import { startYavinTerminal } from '../../../fakes/yavin_terminal/startYavinTerminal';
import type { CardEvening } from './CardEvening';

/** What becomes of a payment. A line that breaks does so before the guest pays, or after; else the terminal falls silent. */
export type Fate = 'paid' | 'refused' | 'request lost' | 'answer lost' | 'silence';

/** What takes the cards. */
export type Reader = {
  /** Tells the register's page where it is. */
  readonly connect: () => void;
  /** Once it is back, it tells what somebody had to guess. */
  readonly tellsLater?: boolean;
  /** Out of reach of the register, and out of sight; until it comes back. */
  readonly leave?: () => unknown;
  readonly comeBack?: () => unknown;
  /** Another one stands in for it meanwhile. */
  readonly takeSpare?: () => void;
  readonly close: () => unknown;
};

const isCharged = (fate: Fate): fate is Exclude<Fate, 'refused' | 'request lost'> =>
  fate !== 'refused' && fate !== 'request lost';

/** The guest at this terminal pays, or gets back what lies below zero. */
async function askGuest(evening: CardEvening, shown: number, aborted?: AbortSignal): Promise<Fate> {
  const fate = await evening.askGuest(shown, aborted);
  if (isCharged(fate)) evening.charge();
  return fate;
}

async function playNexi(evening: CardEvening): Promise<Reader> {
  const pad = await startPinPad({ host: `${evening.network}.2` });
  pad.guest = async ({ type, amount }, aborted) => {
    const fate = await askGuest(evening, type === 'CardPayment' ? Number(amount) : -Number(amount), aborted);
    return fate === 'refused' ? { declined: 'CARDHOLDER_STOP' } : fate;
  };
  return {
    connect() {
      evening.page.writeSettings({ tpe_model: 'nexi_opi', ...pad.settings() });
      void evening.page.NexiOpiService.autoConnect();
    },
    tellsLater: true,
    leave: pad.leave,
    comeBack: pad.comeBack,
    close: pad.close,
  };
}

async function playYavin(evening: CardEvening): Promise<Reader> {
  const [own, spare] = [await startYavinTerminal(), await startYavinTerminal()];
  own.guest = spare.guest = async ({ transactionType, amount, giftAmount }, aborted) => {
    const sign = transactionType === 'refund' ? -1 : 1;
    const fate = await askGuest(evening, (sign * (amount + giftAmount)) / 100, aborted);
    return isCharged(fate) ? fate : { declined: 'Refusé' };
  };
  let inUse = own;
  const use = (terminal: typeof own) => {
    inUse = terminal;
    evening.page.writeSettings({ tpe_model: 'yavin_local', yavin_local_host: terminal.host });
  };
  return {
    connect: () => use(inUse),
    leave: own.leave,
    async comeBack() {
      await own.comeBack();
      use(own);
    },
    takeSpare: () => use(spare),
    close: () => Promise.all([own.close(), spare.close()]),
  };
}

async function playWorldline(evening: CardEvening): Promise<Reader> {
  const terminal = playWorldlineTerminal();
  const { commit, rollback } = terminal.sdk;
  let isHeard = true;
  const fail = () => {
    throw new Error('API_CONNECTION_LOST_TERMINAL');
  };
  terminal.guest = async ({ type, amountCents, tipAmountCents }, aborted) => {
    const sign = type === 'credit' ? -1 : 1;
    const fate = await evening.askGuest((sign * (amountCents + tipAmountCents)) / 100, aborted);
    isHeard = fate !== 'answer lost';
    if (fate === 'refused') return { declined: aborted.aborted ? 'API_CANCEL_ECR' : 'DECLINED_GENERIC' };
    return fate === 'silence' || fate === 'request lost' ? 'answer lost' : 'paid';
  };
  terminal.sdk.commit = async () => {
    await commit();
    // What was never confirmed counts for nothing.
    evening.charge();
    if (!isHeard) fail();
  };
  terminal.sdk.rollback = async () => {
    if (!isHeard) fail();
    await rollback();
  };
  return {
    connect() {
      evening.page.platform.worldlineTim = terminal.sdk;
      evening.page.writeSettings({ tpe_model: 'worldline_tim' });
    },
    leave() {
      terminal.before = { connect: fail, startTransaction: fail, commit: fail, rollback: fail };
    },
    comeBack() {
      terminal.before = {};
    },
    close: () => {},
  };
}

async function playApp(evening: CardEvening): Promise<Reader> {
  const apps = await startPaymentApps();
  apps.guest = async ({ isRefund, amount, tip }) => {
    const fate = await askGuest(evening, ((isRefund ? -1 : 1) * (amount + tip)) / 100);
    if (fate === 'silence') return new Promise(() => {});
    if (fate === 'answer lost') return 'no answer';
    return fate === 'paid' ? fate : { declined: 'Refusé' };
  };
  // The register reads at its start where they are.
  const settings = { appsAddress: apps.address, yavinAppHost: 'pay' };
  await writeFile(join(evening.folder, 'settings.json'), JSON.stringify(settings));
  return { connect: () => {}, close: apps.close };
}

/** By the payment mode that leads there. */
export const readers = {
  nexi_opi: playNexi,
  yavin_local: playYavin,
  worldline_tim: playWorldline,
  taponmobile: playApp,
  zazivedor: playApp,
} satisfies Record<string, (evening: CardEvening) => Promise<Reader>>;
