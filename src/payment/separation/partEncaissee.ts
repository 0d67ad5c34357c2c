import { createValeurPartagee } from '../../ui/createValeurPartagee';
import type { SeparationContext } from './SeparationContext';

/** The part of a split bill that is being paid now: the guest's display shows it in place of the cart. */
export const partEncaissee = createValeurPartagee<SeparationContext | null>(null);
