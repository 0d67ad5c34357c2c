import { createValeurPartagee } from '../createValeurPartagee';

/** What lies on top of the screen now: toasts keep off it, and a scanned code waits until there is nothing. */
export const topLayer = createValeurPartagee<HTMLElement | undefined>(undefined);
