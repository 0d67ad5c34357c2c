/*
 * Compares the open ticket with the signatures kept when it was loaded, to tell whether anything
 * would be lost.
 */
import { buildCartSignature, buildPaiementsSignature, type PaiementSigne } from './buildCartSignature';
import type { TicketState } from './TicketState';

type OpenTicket = Pick<
  TicketState,
  'currentPendingTicketId' | 'items' | 'remiseGlobale' | 'note' | 'cartBaseline'
> & {
  readonly paiements: readonly PaiementSigne[] | null | undefined;
  readonly paiementsBaseline: string | null | undefined;
};

/** Whether leaving the open table would drop changes to its stored ticket. */
export function shouldConfirmTableDeselection({
  currentPendingTicketId,
  items,
  remiseGlobale,
  note,
  cartBaseline,
  paiements,
  paiementsBaseline,
}: OpenTicket): boolean {
  // An empty cart never asks, even if its stored ticket had lines.
  if (!currentPendingTicketId || items.length === 0) return false;
  // A null cart baseline differs from any signature and so asks; a missing payment baseline stands
  // for an empty list.
  return (
    buildCartSignature(items, remiseGlobale, note) !== cartBaseline ||
    buildPaiementsSignature(paiements) !== (paiementsBaseline ?? buildPaiementsSignature([]))
  );
}
