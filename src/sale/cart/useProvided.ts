import { type Context, useContext } from 'react';

/** What the cart's provider gives; `caller` is named to a developer who has forgotten the provider. */
export function useProvided<V>(context: Context<V | null>, caller: string): V {
  const value = useContext(context);
  if (value === null) throw new Error(`${caller} doit être utilisé dans un TicketProvider`);
  return value;
}
