import { isSameDay } from '../../data/dates/days';
import { RealmService } from '../../data/RealmService';
import { above, both, contains, isNot } from '../../data/store/conditions';
import { TERMINAL_MODELS, type TpeModel } from '../../terminals/TERMINAL_MODELS';
import { terminalIdentifier } from '../../terminals/terminalIdentifier';
import { WorldlineTimService } from '../../terminals/WorldlineTimService';
import { codeCaisse } from '../../tickets/codeCaisse';
import type { Paiement, RefundContext } from './refundContext';

/** No card was charged at a terminal after this payment. */
function isNewest({ id }: Paiement): boolean {
  const realm = RealmService.getReadable();
  const modes = realm.all('ModePaiement').where({ tpeEnabled: true, tpeType: 'worldline_tim' }).toArray();
  // Mode by mode the last one is looked up. Asked for all at once, SQLite would go through the payments of years.
  const last = modes.flatMap((mode) => {
    const charged = { modePaiementId: mode.id, montant: above(0), typePaiement: isNot('pourboire') };
    return realm.all('PaiementTicket').where(charged).sortBy('date', 'descending').first() ?? [];
  });
  return last.sort((a, b) => b.date.getTime() - a.date.getTime())[0]?.id === id;
}

function isCarriedByAnyReceipt(transSeq: string): boolean {
  const alike = RealmService.getReadable()
    .all('RecuCB')
    .where({ terminalIdentifier: both(isNot<string | null>(null), contains(transSeq)) });
  return alike.toArray().some((recu) => terminalIdentifier.sequenceIn(recu.terminalIdentifier) === transSeq);
}

/** By which a Worldline terminal knows the payment. */
function sequenceOf({ recusCB }: Paiement, amountCents: number): string | null {
  for (const recu of recusCB) {
    const { sequenceIn } = terminalIdentifier;
    const known = sequenceIn(recu.terminalIdentifier) ?? sequenceIn(recu.paymentSolutionReference);
    if (known) return known;
  }
  const last = WorldlineTimService.getLastApprovedTransactionInfo();
  // Another guest's payment may have cost the same.
  const isOurs = last?.transSeq && last.amountCents === amountCents && !isCarriedByAnyReceipt(last.transSeq);
  return isOurs ? last.transSeq : null;
}

/** The terminal's own reference of the transaction. */
export const referenceOf = ({ recusCB }: Paiement) =>
  recusCB.map((recu) => recu.paymentSolutionReference?.trim()).find(Boolean) ?? null;

/**
 * What a payment is named by when it is taken back as if it had never been. Terminals only do that with their last
 * payment; null when another one might be hit. `isLast` tells the two apart.
 */
export function reversalOf(
  { codecaisse }: { readonly codecaisse?: number | null },
  { basePayments, amountCents, isPartial }: RefundContext,
  model: TpeModel,
): { readonly isLast: boolean; readonly name: string | null } {
  const [paiement] = basePayments;
  const isLast =
    paiement !== undefined &&
    basePayments.length === 1 &&
    !isPartial &&
    codecaisse === codeCaisse() &&
    isNewest(paiement);
  const { reversedBy } = TERMINAL_MODELS[model];
  if (!isLast || !reversedBy) return { isLast, name: null };
  if (reversedBy === 'sequence') return { isLast, name: sequenceOf(paiement, amountCents) };
  return { isLast, name: isSameDay(paiement.date, new Date()) ? referenceOf(paiement) : null };
}
