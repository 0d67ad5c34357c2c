import { answerOr } from '../../data/answerOr';
import { RealmService } from '../../data/RealmService';
import { waitingDishes } from '../../tickets/copies/knownCourses';
import { readOrder } from '../../tickets/copies/notes';
import { ticketIdOf } from '../../tickets/copies/ticketIdOf';
import { ticketEvents } from '../../tickets/ticketEvents';
import { announceNow } from './announceStored';

const called = new Map<string, ReadonlySet<number>>();

/** The courses that this register has called, by their orders. */
export const callsHere = {
  add(orderId: string, niveau: number): void {
    called.set(orderId, new Set(called.get(orderId)).add(niveau));
  },
};

/** Whether a dish waits for a course that was called here: nobody would call it any more. */
function hasLateDish(orderId: string): boolean {
  const order = readOrder(RealmService.getReadable(), orderId);
  return waitingDishes(order).some(
    ({ niveau }) => called.get(orderId)?.has(niveau) && Boolean(order.courses[niveau]?.value),
  );
}

async function makeLateDishes(orderId: string): Promise<void> {
  // What the other register tells is being written still.
  await null;
  if (!RealmService.isReady() || !hasLateDish(orderId)) return;
  await announceNow(ticketIdOf(RealmService.getReadable(), orderId));
}

// A register that was cut off tells its dishes to wait, whatever was called meanwhile. Of all that hear of it one has them
// made: the one that has called.
ticketEvents.on('joined', ({ orderId }) => {
  if (called.has(orderId))
    void answerOr(undefined, "Plat d'une suite déjà appelée non transmis:", () => makeLateDishes(orderId));
});
