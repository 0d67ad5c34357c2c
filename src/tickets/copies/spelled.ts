import type { Portion } from './joinCopies';
import type { TicketMemory } from './memory';

/** How a stored note spells a member that isn't there without need: what has one is found by its text. */
export const spelled = (name: keyof TicketMemory | keyof Portion): string => `"${name}":`;
