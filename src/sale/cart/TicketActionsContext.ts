/*
 * Carries the cart's fixed actions and the hold actions together; null outside a provider.
 */
import { createContext } from 'react';
import type { ticketActions } from './ticketActions';
import type { useHoldActions } from './useHoldActions';

export type TicketActions = typeof ticketActions & ReturnType<typeof useHoldActions>;

export const TicketActionsContext = createContext<TicketActions | null>(null);
