import { type Context, createContext, useContext } from 'react';
import type { Cart } from './Cart';
import type { TicketStore } from './createTicketStore';
import type { ticketActions } from './ticketActions';
import type { useHoldActions } from './useHoldActions';

export const TicketStoreContext = createContext<TicketStore<Cart> | null>(null);

export type TicketActions = typeof ticketActions & ReturnType<typeof useHoldActions>;

export const TicketActionsContext = createContext<TicketActions | null>(null);

/** What the cart's provider gives; `caller` is named to a developer who has forgotten the provider. */
export function useProvided<V>(context: Context<V | null>, caller: string): V {
  const value = useContext(context);
  if (value === null) throw new Error(`${caller} doit être utilisé dans un TicketProvider`);
  return value;
}
