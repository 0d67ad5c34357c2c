import type { PaymentEntry } from '../../cart/paiements/PaymentEntry';
import { generateUUID } from '../../data/generateUUID';
import { exactAmount } from '../../data/money/roundToStep';
import { RealmService } from '../../data/RealmService';
import { receiptText } from '../../tickets/receiptText';
import type { PaiementData, RecuData } from '../../tickets/TicketData';

/** Terminals write the time in their own ways; their receipts show it in any case. */
function dateOf(time: PaymentEntry['timestamp']): Date | null {
  const date = time ? new Date(time) : null;
  return date && !Number.isNaN(date.getTime()) ? date : null;
}

/** The one who refunds a payment later needs the key under which the terminal knows it. */
function labelOf({ applicationLabel, zaziveDorIdempotentUuid }: PaymentEntry): string | null {
  const key = zaziveDorIdempotentUuid?.trim();
  return applicationLabel || (key ? `YAVIN_IDEMP:${key}` : null);
}

function toRecus(entry: PaymentEntry, now: Date): RecuData[] {
  if (entry.recusCB?.length) return entry.recusCB.map((recu) => ({ ...recu, id: generateUUID() }));
  const isByCard =
    entry.receiptClient ||
    entry.receiptMerchant ||
    entry.applicationLabel ||
    entry.brandName ||
    entry.paymentSolutionReference ||
    entry.terminalIdentifier ||
    entry.zaziveDorTransactionId ||
    entry.zaziveDorIdempotentUuid ||
    entry.authorizedAmount != null ||
    entry.tipAmount != null;
  if (!isByCard) return [];
  return [
    {
      id: generateUUID(),
      receiptClient: receiptText(entry.receiptClient),
      receiptMerchant: receiptText(entry.receiptMerchant),
      actionCode: entry.actionCode,
      timestamp: dateOf(entry.timestamp),
      applicationLabel: labelOf(entry),
      brandName: entry.brandName,
      paymentSolutionReference: entry.paymentSolutionReference || entry.zaziveDorTransactionId || null,
      terminalIdentifier: entry.terminalIdentifier,
      authorizedAmount: entry.authorizedAmount,
      tipAmount: entry.tipAmount,
      dateCreation: now,
    },
  ];
}

/** Money stays the same payment, wherever it goes: by its id one finds whether it is stored. */
function toPaiement(entry: PaymentEntry, now: Date): PaiementData {
  const isForeign = entry.devise && entry.montantDevise;
  return {
    id: entry.id ?? generateUUID(),
    montant: entry.montant,
    date: now,
    modePaiementId: entry.modePaiement?.id ?? entry.modePaiementId ?? null,
    typePaiement: entry.typePaiement || (entry.montant < 0 ? 'retour' : 'normal'),
    ...(isForeign && {
      montantDevise: entry.montantDevise,
      devise: entry.devise,
      tauxChange: entry.tauxChange,
      renduDevise: entry.renduDevise,
      renduCHF: entry.renduCHF,
    }),
    sessionCaisseId: entry.sessionCaisseId,
    typeMode: entry.typeMode,
    recusCB: toRecus(entry, now),
  };
}

function modeEspecesId(): string | null {
  try {
    const modes = RealmService.getReadable().all('ModePaiement').where({ type: 'especes' });
    // Also one that is off, which no guest can pay by.
    return (modes.where({ actif: true }).first() ?? modes.first())?.id ?? null;
  } catch (error) {
    console.error('Erreur lors de la récupération du mode Espèces:', error);
    return null;
  }
}

/** The payments as the ticket stores them. Change is cash that leaves the drawer: a payment of its own, below zero. */
export function toPaiements(
  paiements: readonly PaymentEntry[],
  { renduMonnaie, now }: { renduMonnaie: number; now: Date },
): PaiementData[] {
  const rendu = exactAmount(renduMonnaie);
  const stored = paiements.map((entry) => toPaiement(entry, now));
  if (rendu <= 0) return stored;
  return [
    ...stored,
    {
      id: generateUUID(),
      montant: -rendu,
      date: now,
      modePaiementId: modeEspecesId(),
      typePaiement: 'retour',
      recusCB: [],
    },
  ];
}
