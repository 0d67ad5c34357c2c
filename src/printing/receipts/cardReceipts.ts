import { i18n } from '../../i18n/i18n';
import type { Paper } from '../paperFor';
import type { PaiementAImprimer } from './TicketAImprimer';

/** What a terminal has written, line by line as it stands there. */
export function terminalText(text: string, { line }: Paper): string {
  return text
    .split('\n')
    .filter((part) => part.trim())
    .map((part) => line(part))
    .join('');
}

/** The customer's copies of the card receipts; empty when nobody paid by card. */
export function cardReceipts(paiements: readonly PaiementAImprimer[], paper: Paper): string {
  const byCard = paiements.filter(({ recusCB }) => recusCB?.length);
  if (byCard.length === 0) return '';
  const { t } = i18n;
  const receipts = byCard.flatMap(({ recusCB, typePaiement }) => {
    const title = t(
      typePaiement === 'retour' ? 'services.ticket.tpeTicketReversal' : 'services.ticket.tpeTicketPurchase',
    );
    return recusCB!.map((recu, at) => {
      const text = recu.receiptClient || recu.receiptMerchant;
      return text ? paper.line(`${title} ${at + 1}`, 'bold') + terminalText(text, paper) + paper.rule() : '';
    });
  });
  return paper.rule() + paper.line(t('services.ticket.tpeTickets'), 'bold') + receipts.join('');
}
