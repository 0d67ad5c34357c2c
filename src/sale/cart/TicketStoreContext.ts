/*
 * Hands down the store itself, not its changing state.
 */
import { createContext } from 'react';
import type { Cart } from './Cart';
import type { TicketStore } from './createTicketStore';

export const TicketStoreContext = createContext<TicketStore<Cart> | null>(null);
