import { createValeurPartagee } from '../ui/createValeurPartagee';

/** Somebody counts the drawer: what is scanned meanwhile is for no ticket. */
export const comptageEnCours = createValeurPartagee(false);
