import type { Portion } from './joinCopies';
import type { Notes } from './notes';

/** How a stored note spells a member that isn't there without need: what has one is found by its text. */
export const spelled = (name: keyof Notes | keyof Portion): string => `"${name}":`;
