import { createValeurPartagee } from '../createValeurPartagee';

/** How many layers cover the screen, for what must wait until it is free. */
export const openLayers = createValeurPartagee(0);
