import { createQueue } from '../../platform/createQueue';
import { messageOf } from '../../platform/messageOf';
import { ticketEvents } from '../../tickets/ticketEvents';
import { BackOfficeRefusal } from '../client/BackOfficeRefusal';
import { getBoSyncTier } from '../client/deviceState';
import { getAuthHeaders, getJwt } from '../client/deviceToken';
import { hadNoAnswer } from '../client/hadNoAnswer';
import { type Headers, postBatch, pushBatch, pushSale } from './pushSales';
import { salesToPush } from './salesToPush';
import { WipePendingError } from './WipePendingError';

export type SalesPushed = { readonly sent: number; readonly total: number; readonly failed: number };
type Progress = (done: number, total: number) => void;
type Options = {
  readonly onProgress?: Progress;
  /** Those that the back office has, too. */
  readonly includeAlreadyPushed?: boolean;
};

/** A sale is often changed again at once. */
const PAUSE_MS = 1500;
const BATCH = 50;
const AT_ONCE = 6;
/** A single batch without an answer may itself be at fault, and would keep back all later sales. */
const MOST_UNANSWERED = 2;

/** The back office found something wrong with a batch: that may be a single sale in it. */
const REFUSED_FOR_CONTENT = [400, 413, 422];

const timers = new Map<string, ReturnType<typeof setTimeout>>();
/** Some sale couldn't be sent: it follows the next one that can. */
let hasMissed = false;

/** Hands the register's sales to the back office. */
export const SorvakSaleSyncService = {
  /** Whether the back office takes many sales at once; asked when that is first needed. */
  _batchSupported: undefined as boolean | undefined,

  /** Sends this ticket a moment after the last call for it. */
  schedulePushTicket(ticketId: string): void {
    if (typeof ticketId !== 'string' || !ticketId) return;
    clearTimeout(timers.get(ticketId));
    const send = () => {
      timers.delete(ticketId);
      pushTicket(ticketId).catch((error) => {
        hasMissed = true;
        console.warn('[SorvakSaleSync]', messageOf(error));
      });
    };
    timers.set(ticketId, setTimeout(send, PAUSE_MS));
  },

  /** Sends every sale that the back office lacks, the oldest first, and tells how many it took. */
  pushUnsentTicketsAfterManualSync(options: Options = {}): Promise<SalesPushed> {
    return inTurn(() => pushAll(options));
  },
};

/** Whoever asks meanwhile finds little left to send. */
const inTurn = createQueue();

async function pushAll({
  onProgress = () => {},
  includeAlreadyPushed = false,
}: Options): Promise<SalesPushed> {
  if (!(await sharesSales())) return { sent: 0, total: 0, failed: 0 };
  const headers = await getAuthHeaders();
  const ids = await salesToPush(includeAlreadyPushed);
  const total = ids.length;
  onProgress(0, total);
  if (total === 0) return { sent: 0, total, failed: 0 };
  SorvakSaleSyncService._batchSupported ??= await probeBatches(headers);
  const push = SorvakSaleSyncService._batchSupported ? pushInBatches : pushOneByOne;
  const pushed = await push(ids, headers, (done) => onProgress(done, total));
  if (pushed.failed > 0) hasMissed = true;
  onProgress(total, total);
  return { ...pushed, total };
}

const sharesSales = async () => Boolean(await getJwt()) && (await getBoSyncTier()) !== 'none';

async function pushTicket(id: string): Promise<void> {
  if (!(await sharesSales())) return;
  const isSent = await pushSale(id, await getAuthHeaders());
  if (!isSent || !hasMissed) return;
  hasMissed = false;
  await SorvakSaleSyncService.pushUnsentTicketsAfterManualSync();
}

async function probeBatches(headers: Headers): Promise<boolean> {
  try {
    return ![404, 405].includes((await postBatch([], headers)).status);
  } catch {
    return false;
  }
}

async function pushInBatches(ids: readonly string[], headers: Headers, onProgress: (done: number) => void) {
  let [sent, failed, unanswered] = [0, 0, 0];
  for (let done = 0; done < ids.length; done += BATCH) {
    const some = ids.slice(done, done + BATCH);
    try {
      const pushed = await pushBatch(some, headers);
      sent += pushed.sent;
      failed += pushed.broken;
      unanswered = 0;
    } catch (error) {
      if (error instanceof WipePendingError) return { sent, failed: failed + ids.length - done };
      console.warn('[SorvakSaleSync] batch', done, messageOf(error));
      unanswered = hadNoAnswer(error) ? unanswered + 1 : 0;
      if (unanswered === MOST_UNANSWERED) return { sent, failed: failed + ids.length - done };
      const isForContent = error instanceof BackOfficeRefusal && REFUSED_FOR_CONTENT.includes(error.status);
      const alone = isForContent ? await pushOneByOne(some, headers) : { sent: 0, failed: some.length };
      sent += alone.sent;
      failed += alone.failed;
    }
    onProgress(Math.min(done + BATCH, ids.length));
  }
  return { sent, failed };
}

async function pushOneByOne(ids: readonly string[], headers: Headers, onProgress = (_done: number) => {}) {
  let [next, done, sent, unanswered] = [0, 0, 0, 0];
  async function work(): Promise<void> {
    while (next < ids.length) {
      const id = ids[next++]!;
      try {
        await pushSale(id, headers);
        sent++;
        unanswered = 0;
      } catch (error) {
        console.warn('[SorvakSaleSync] remontée manuelle ticket', id, messageOf(error));
        unanswered = hadNoAnswer(error) ? unanswered + 1 : 0;
        if (error instanceof WipePendingError || unanswered >= MOST_UNANSWERED * AT_ONCE) next = ids.length;
      }
      onProgress(++done);
    }
  }
  await Promise.all(Array.from({ length: Math.min(AT_ONCE, ids.length) }, work));
  return { sent, failed: ids.length - sent };
}

let returning: ReturnType<typeof setTimeout> | undefined;
/** They come by the hundred. */
ticketEvents.on('cameBack', () => {
  clearTimeout(returning);
  returning = setTimeout(() => {
    SorvakSaleSyncService.pushUnsentTicketsAfterManualSync().catch((error) => {
      hasMissed = true;
      console.warn('[SorvakSaleSync]', messageOf(error));
    });
  }, PAUSE_MS);
});
ticketEvents.on('changed', ({ id }) => SorvakSaleSyncService.schedulePushTicket(id));
