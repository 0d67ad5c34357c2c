import { createValeurPartagee } from '../ui/createValeurPartagee';

/** Whether the operator sees the order, and so what is added to it. */
export const panierVisible = createValeurPartagee(false);
