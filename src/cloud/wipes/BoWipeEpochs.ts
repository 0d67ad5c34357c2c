import { answerOr } from '../../data/answerOr';
import { loadRealmConfig } from '../../data/loadRealmConfig';

/** The back office numbers the wipes that it orders. Anything but a whole number above 0 means none. */
export function toEpoch(value: unknown): number {
  const epoch = typeof value === 'string' || typeof value === 'number' ? Number(value) : 0;
  return Number.isInteger(epoch) && epoch > 0 ? epoch : 0;
}

/** The last wipe of the sales that this register has carried out. */
export function getLocalSalesEpoch(): number {
  return answerOr(0, "Génération d'effacement illisible:", () =>
    toEpoch(loadRealmConfig('bo_wipe_sales_epoch_applied')),
  );
}

const TYPES_TRAMES_TICKETS = ['EVENT', 'TICKETS', 'OPEN_TICKETS'];

/** Whether a register that still has wiped sales would bring them back with this frame. */
export function estTrameAnterieureAEffacement(
  frame: { readonly type?: unknown; readonly wipeEpoch?: unknown } | null | undefined,
  localEpoch: unknown,
): boolean {
  if (!frame || !TYPES_TRAMES_TICKETS.includes(String(frame.type))) return false;
  return (frame.wipeEpoch ?? null) !== null && toEpoch(frame.wipeEpoch) < toEpoch(localEpoch);
}
