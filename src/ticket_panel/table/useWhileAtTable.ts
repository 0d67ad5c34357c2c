import { useCallback, useState } from 'react';
import { shallowEqual } from '../../cart/shallowEqual';
import type { TicketState } from '../../cart/TicketState';
import { ticketStore } from '../../cart/ticketStore';
import { useTicketSelector } from '../../cart/useTicketSelector';

const placeOf = ({ tableNumber, currentPendingTicketId }: TicketState) => ({
  table: tableNumber,
  order: currentPendingTicketId,
});

/**
 * What a dialog works on, null while it is closed. It ends when the cart leaves its table: another register may win
 * that at any time, and the order with it. An order that was only moved there takes the cart and its dialog along.
 */
export function useWhileAtTable<V>(): readonly [V | null, (value: V | null) => void] {
  const { table, order } = useTicketSelector(placeOf, shallowEqual);
  const [opened, setOpened] = useState<({ readonly value: V } & ReturnType<typeof placeOf>) | null>(null);
  const isOver = opened !== null && opened.table !== table && (order === null || opened.order !== order);
  if (isOver) setOpened(null);
  const open = useCallback(
    (value: V | null) => setOpened(value === null ? null : { value, ...placeOf(ticketStore.getSnapshot()) }),
    [],
  );
  return [isOver ? null : (opened?.value ?? null), open];
}
