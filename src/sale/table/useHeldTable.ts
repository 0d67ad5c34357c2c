import { useEffect, useEffectEvent } from 'react';
import { cartOperation } from '../../cart/operation/cartOperation';
import { hasDoubtfulPayment, unstoredPayments } from '../../cart/paiements/hasUnstoredMoney';
import { ticketStore } from '../../cart/ticketStore';
import { exactAmount } from '../../data/money/roundToStep';
import { MultiCaisseSyncService } from '../../mesh/MultiCaisseSyncService';
import { followOrders } from '../../payment/moves/followOrders';
import { TicketLoadingService } from '../../payment/TicketLoadingService';
import type { SortDuPanier } from './mettreEnAttentePanierOrphelin';
import { quitterTablePerdue } from './quitterTablePerdue';

/** What was taken for the cart and stands on no order yet. */
const moneyHere = () => unstoredPayments().reduce((sum, { montant }) => sum + montant, 0);

/** Of two registers that take a table at once, the time of its order decides. */
function claim(table: string): void {
  MultiCaisseSyncService.lockTable(
    table,
    TicketLoadingService.findOpenTicketForTable(table)?.dateCreation.getTime(),
  );
}

/**
 * Holds the cart's table among the registers for as long as the screen stands. `onLost` hears of a table that another
 * one has won, of what became of the order, and how much money has gone there with it.
 */
export function useHeldTable(
  onLost: (table: string, device: string, sort: SortDuPanier, montant: number) => void,
  /** Null when nobody could say whether a payment was made. */
  settleDoubt: () => Promise<object | null>,
): void {
  const tellLost = useEffectEvent(onLost);
  const settle = useEffectEvent(settleDoubt);
  useEffect(() => {
    let held: string | null = null;

    function follow(): void {
      const { tableNumber } = ticketStore.getSnapshot();
      if (tableNumber === held) return;
      if (held) MultiCaisseSyncService.unlockTable(held);
      held = tableNumber;
      if (held) claim(held);
    }

    async function lose(table: string, device: string): Promise<void> {
      // It was told twice, or the cart has left the table by itself.
      if (table !== held) return;
      // Its money goes with the order, so the cart waits for the answer.
      if (hasDoubtfulPayment() && (await settle()) === null) return;
      // What was sold or deleted there isn't new here.
      await followOrders();
      if (table !== held) return;
      const taken = moneyHere();
      const sort = await quitterTablePerdue(table);
      tellLost(table, device, sort, exactAmount(taken - moneyHere()));
    }

    follow();
    const ends = [
      ticketStore.subscribe(follow),
      MultiCaisseSyncService.on('connectionChange', ({ authenticated }) => {
        if (authenticated && held) claim(held);
      }),
      MultiCaisseSyncService.on('tableLockDenied', ({ tableNumber, deviceName }) =>
        cartOperation.whenFree(() => cartOperation.run(() => lose(String(tableNumber), deviceName ?? ''))),
      ),
    ];
    return () => {
      for (const end of ends) end();
      if (held) MultiCaisseSyncService.unlockTable(held);
    };
  }, []);
}
