import { RealmService } from '../../data/RealmService';
import { nextTurn } from '../../platform/time/nextTurn';
import { codeCaisse } from '../../tickets/codeCaisse';
import { askBackOffice, type BackOfficeAnswer, refusal } from '../client/askBackOffice';
import { cloudEvents } from '../client/cloudEvents';
import type { getAuthHeaders } from '../client/deviceToken';
import { formerNumeros } from './formerNumeros';
import { markAsPushed, type SaleToSend, saleToSend } from './saleToSend';
import { WipePendingError } from './WipePendingError';

export type Headers = Awaited<ReturnType<typeof getAuthHeaders>>;

const PUSH = '/api/quillora-device/sales/push';

export const postBatch = (items: readonly SaleToSend[], headers: Headers) =>
  askBackOffice(`${PUSH}-batch`, { method: 'POST', headers, body: { items } });

/** Sends one sale as it stands. False when it is gone, isn't a sale yet or belongs to another register. */
export function pushSale(id: string, headers: Headers): Promise<boolean> {
  return takeTurns([id], async () => {
    const sale = saleToSend(id);
    if (!sale || !isOwn(sale)) return false;
    const answer = await askBackOffice(PUSH, { method: 'POST', headers, body: sale });
    requireTaken(answer, 'sales/push');
    await markAsPushed([sale]);
    return true;
  });
}

function isOwn({ client_ticket_id: id, payload }: SaleToSend): boolean {
  const { codecaisse, numero } = payload.data.ticket![0]!;
  if (codecaisse === codeCaisse()) return true;
  return formerNumeros(RealmService.getReadable().all('Ticket').where({ id })).includes(String(numero));
}

/** Sends these together. Answers how many went; a sale that can't be read harms only itself, and is `broken`. */
export function pushBatch(ids: readonly string[], headers: Headers) {
  return takeTurns(ids, async () => {
    const sales: SaleToSend[] = [];
    let broken = 0;
    for (const id of ids) {
      try {
        const sale = saleToSend(id);
        if (sale) sales.push(sale);
      } catch (error) {
        console.error('[SorvakSaleSync] vente illisible', id, error);
        broken++;
      }
      await nextTurn();
    }
    if (sales.length === 0) return { sent: 0, broken };
    requireTaken(await postBatch(sales, headers), 'sales/push-batch');
    await markAsPushed(sales);
    return { sent: sales.length, broken };
  });
}

function requireTaken(answer: BackOfficeAnswer, asked: string): void {
  if (answer.ok) return;
  if (answer.status !== 409 || answer.body.code !== 'wipe_pending') throw refusal(answer, asked);
  cloudEvents.emit('wipePending');
  throw new WipePendingError();
}

const last = new Map<string, Promise<unknown>>();

/** Nobody else works with any of these sales meanwhile: what was sent last must be what arrives last. */
function takeTurns<R>(ids: readonly string[], work: () => Promise<R>): Promise<R> {
  const done = Promise.all(ids.map((id) => last.get(id))).then(work);
  const ended = done
    .catch(() => {})
    .then(() => {
      for (const id of ids) if (last.get(id) === ended) last.delete(id);
    });
  for (const id of ids) last.set(id, ended);
  return done;
}
