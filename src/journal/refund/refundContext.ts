import { RealmService } from '../../data/RealmService';
import { inCents } from '../../terminals/inCents';
import type { PaiementLu } from '../../tickets/readTicket';

export type Paiement = Pick<
  PaiementLu,
  'id' | 'montant' | 'date' | 'typePaiement' | 'modePaiementId' | 'typeMode'
> & {
  readonly recusCB: readonly Pick<
    PaiementLu['recusCB'][number],
    'terminalIdentifier' | 'paymentSolutionReference'
  >[];
};

const TERMINALS: readonly unknown[] = ['worldline_tim', 'taponmobile'];

const modeOf = ({ modePaiementId }: Paiement) =>
  modePaiementId ? RealmService.getReadable().find('ModePaiement', modePaiementId) : null;

function isByTerminal(paiement: Paiement): boolean {
  const mode = modeOf(paiement);
  return mode?.tpeEnabled === true && TERMINALS.includes(mode.tpeType);
}

/** Its mode may have got a terminal only later, when it became one for cards. */
const wasByTerminal = (paiement: Paiement) =>
  isByTerminal(paiement) &&
  (!paiement.typeMode || paiement.typeMode === modeOf(paiement)?.type || paiement.recusCB.length > 0);

const centsOf = (paiements: readonly Paiement[]) =>
  paiements.reduce((sum, { montant }) => sum + inCents(Math.abs(montant)), 0);

/** The card money of a ticket: what terminals have taken, with the tips, and what is left of it to give back. */
export function refundContext<P extends Paiement>(paiements: readonly P[]) {
  const typeOf = ({ typePaiement }: Paiement) => typePaiement?.toLowerCase();
  const isTip = (paiement: Paiement) => typeOf(paiement) === 'pourboire';
  const taken = paiements.filter(({ montant }) => Number.isFinite(montant) && montant > 0);
  const basePayments = taken.filter((paiement) => !isTip(paiement) && wasByTerminal(paiement));
  const tipPayments = taken.filter(
    (paiement) => isTip(paiement) && modeOf(paiement)?.type === 'pourboire_tpe',
  );
  const givenBack = paiements.filter((paiement) => typeOf(paiement) === 'retour' && isByTerminal(paiement));
  const takenCents = centsOf(basePayments) + centsOf(tipPayments);
  return {
    basePayments,
    tipPayments,
    modePaiementId: basePayments[0]?.modePaiementId ?? null,
    baseCents: centsOf(basePayments),
    tipCents: centsOf(tipPayments),
    /** A tip alone is never given back. */
    amountCents: basePayments.length > 0 ? Math.max(0, takenCents - centsOf(givenBack)) : 0,
    /** Part of it went back before, so the payment as a whole can't be taken back. */
    isPartial: givenBack.length > 0,
    isOnDevice: (paiement: Paiement) => modeOf(paiement)?.tpeType === 'taponmobile',
  };
}

export type RefundContext = ReturnType<typeof refundContext>;
