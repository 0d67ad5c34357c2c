import { createValeurPartagee } from '../ui/createValeurPartagee';
import type { Level } from '../ui/layers/LEVELS';
import { topLayer } from '../ui/layers/topLayer';
import { cartOperation } from './operation/cartOperation';
import { hasUnstoredMoney } from './paiements/hasUnstoredMoney';
import { paiementStore } from './paiements/paiementStore';
import { ticketStore } from './ticketStore';

/** Between two sales nothing is begun for a moment, too. */
const REST = 3000;
/** In these nobody begins anything: the floor plan lies open between guests. */
const RESTFUL: readonly (string | undefined)[] = ['notice', 'upkeep'] satisfies Level[];

/** How far somebody is who counts the drawer, also on a screen that lies under no dialog; null while nobody does. */
export const drawerCount = createValeurPartagee<'open' | 'typed' | null>(null);

/** Whether somebody has begun something that a window would cover. A refund or a payment has an empty cart. */
export function isAtRest(): boolean {
  const { hasItems, currentPendingTicketId, tableNumber, numericInput, note, remiseGlobale } =
    ticketStore.getSnapshot();
  const isBegun =
    hasItems ||
    currentPendingTicketId ||
    tableNumber ||
    numericInput ||
    note ||
    remiseGlobale !== null ||
    drawerCount.get() === 'typed';
  const top = topLayer.get();
  const isInDialog = top !== undefined && !RESTFUL.includes(top.dataset.level);
  return !isBegun && !isInDialog && !cartOperation.isRunning() && !hasUnstoredMoney();
}

/** For what interrupts people without having been asked for here: resolves at once, or when nobody is at anything. */
export function whenAtRest(): Promise<void> {
  if (isAtRest()) return Promise.resolve();
  return new Promise((resolve) => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const look = () => {
      clearTimeout(timer);
      timer = isAtRest() ? setTimeout(end, REST) : undefined;
    };
    const stops = [ticketStore, cartOperation, paiementStore, topLayer, drawerCount].map(({ subscribe }) =>
      subscribe(look),
    );
    const end = () => {
      for (const stop of stops) stop();
      resolve();
    };
  });
}
