import { useState } from 'react';
import { ticketStore } from '../../cart/ticketStore';
import { useTicketSelector } from '../../cart/useTicketSelector';

/**
 * What a dialog works on, null while it is closed. It ends when the cart leaves its table: another register may win
 * that at any time, and the order with it.
 */
export function useWhileAtTable<V>(): readonly [V | null, (value: V | null) => void] {
  const table = useTicketSelector((cart) => cart.tableNumber);
  const [opened, setOpened] = useState<{ readonly value: V; readonly table: string | null } | null>(null);
  const isOver = opened !== null && opened.table !== table;
  if (isOver) setOpened(null);
  return [
    isOver ? null : (opened?.value ?? null),
    (value) => setOpened(value === null ? null : { value, table: ticketStore.getSnapshot().tableNumber }),
  ];
}
