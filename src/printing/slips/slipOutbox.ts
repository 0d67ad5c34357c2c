import { answerOr } from '../../data/answerOr';
import { generateUUID } from '../../data/generateUUID';
import { RealmService } from '../../data/RealmService';
import { writeSurely } from '../../data/writeSurely';
import { slipsUnderWay } from '../../tickets/sent/slipsUnderWay';
import type { Slip } from './makeSlips';
import { printOnConfiguredPrinter } from './printOnConfiguredPrinter';
import { type SlipJob, slipQueue } from './slipQueue';
import { withoutTakenOff } from './withoutTakenOff';

type StoredSlip = Slip & {
  readonly id: string;
  /** Milliseconds since 1970. */
  readonly creeLe: number;
};

const handedOver = new Set<string>();
/** Those of them that couldn't be deleted yet: handed over once more, they would be printed twice. */
let unforgotten: readonly string[] = [];
/** Hear how their slips end, by the ids under which those are stored. */
const ends = new Map<string, (print: Promise<boolean>) => void>();

async function forget(transmitted: readonly string[]): Promise<void> {
  const ids = [...unforgotten, ...transmitted];
  unforgotten = [];
  const isDone = await answerOr(false, 'Bons transmis, mais encore en attente:', async () => {
    await writeSurely(() => {
      const realm = RealmService.getRealm();
      for (const id of ids) {
        const row = realm.find('BonProduction', id);
        if (row) realm.delete(row);
      }
    });
    return true;
  });
  if (isDone) for (const id of ids) handedOver.delete(id);
  else unforgotten = [...unforgotten, ...ids];
}

/** Answers when the printer's queue has the slip; it comes out in its own time. */
function handOver({ id: jobId, creeLe, ...slip }: StoredSlip): Promise<void> {
  const { ticketId } = slip.contexte;
  return new Promise((onKept) => {
    const print = printSlip(slip, { jobId, creeLe, onKept });
    ends.get(jobId)?.(print);
    ends.delete(jobId);
    // Whoever prints tells the operator of what is lost. An answer alone doesn't say that a restart would find the slip.
    print.catch(() => onKept());
    if (ticketId) slipsUnderWay.add(ticketId, print);
  });
}

/**
 * The slips that are stored with the order that they belong to, or not at all. From there they go to the queues of their
 * printers.
 */
export const slipOutbox = {
  /**
   * Inside the write transaction that stores the order. Answers whether all have come out, once they were sent; fails
   * when one may be lost.
   */
  add(slips: readonly Slip[]): Promise<boolean> {
    const realm = RealmService.getRealm();
    const dateCreation = new Date();
    const prints = slips.map((slip) => {
      const id = generateUUID();
      realm.create('BonProduction', { id, contenu: JSON.stringify(slip), dateCreation });
      return new Promise<boolean>((end) => ends.set(id, end));
    });
    const all = Promise.all(prints).then((areOut) => areOut.every(Boolean));
    // Whoever prints tells the operator of what is lost.
    all.catch(() => {});
    return all;
  },

  /** Once they are stored; also for what an earlier run has left. */
  async send(): Promise<void> {
    const rows = RealmService.getReadable().all('BonProduction').toArray();
    const waiting = rows.filter(({ id }) => !handedOver.has(id));
    if (waiting.length === 0) return;
    const ids = waiting.map(({ id }) => id);
    for (const id of ids) handedOver.add(id);
    const slips = waiting
      .filter(({ id }) => !slipQueue.has(id))
      .map(
        ({ id, contenu, dateCreation }): StoredSlip => ({
          ...(JSON.parse(contenu) as Slip),
          id,
          creeLe: dateCreation.getTime(),
        }),
      );
    // The orders of an earlier run's slips may have changed since.
    const left = withoutTakenOff(slips.filter(({ id }) => !ends.has(id)));
    const wanted = [...left, ...slips.filter(({ id }) => ends.has(id))];
    await Promise.all(wanted.map(handOver));
    await forget(ids);
  },
};

/** Answers as `printOnConfiguredPrinter`. When the printer was deleted, the queue tells that the slip is lost. */
function printSlip(
  { imprimanteId, imprimante, content, contexte, copies }: Slip,
  job?: SlipJob,
): Promise<boolean> {
  const printer = RealmService.getReadable().find('Imprimante', imprimanteId);
  if (printer) return printOnConfiguredPrinter(printer, content, contexte, copies, job);
  return slipQueue.print({ id: imprimanteId, libelle: imprimante }, content, contexte, copies, job);
}
