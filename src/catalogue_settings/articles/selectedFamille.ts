import { createValeurPartagee } from '../../ui/createValeurPartagee';

/** The id of the family to which the list of articles is narrowed, until the program ends. */
export const selectedFamille = createValeurPartagee<string | null>(null);
