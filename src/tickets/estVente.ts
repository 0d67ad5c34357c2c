import type { Ticket } from '../data/records';

/** A sale has been paid; any other ticket still waits for that. */
export function estVente({ codecaisse, termine }: Pick<Ticket, 'codecaisse' | 'termine'>): boolean {
  return Boolean(codecaisse) || termine === 1;
}
