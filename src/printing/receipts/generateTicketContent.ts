import { appManifest } from '../../appManifest';
import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import { compterArticles } from '../../data/compterArticles';
import { exactAmount } from '../../data/money/roundToStep';
import { i18n } from '../../i18n/i18n';
import { escPosCommands } from '../escPosCommands';
import { PrintFormatService } from '../PrintFormatService';
import { type Paper, type Printer, paperFor } from '../paperFor';
import { articlesAndTotal } from './articlesAndTotal';
import { cardReceipts } from './cardReceipts';
import { createTvaCodeMap } from './createTvaCodeMap';
import { noteBlock } from './noteBlock';
import { paiementLines } from './paiementLines';
import type { TicketAImprimer } from './TicketAImprimer';
import { ticketHeader } from './ticketHeader';
import { tvaTable } from './tvaTable';

const { formatDate, formatTime, formatPaiementLine } = PrintFormatService;

function cancelledMark({ annule, motifAnnulation }: TicketAImprimer, { line, rule }: Paper): string {
  if (!annule) return '';
  const { t } = i18n;
  const reason = motifAnnulation
    ? line(t('services.ticket.motifPrefix') + motifAnnulation, 'centerBold')
    : '';
  return `\n\n${line(t('services.ticket.cancelled'), 'centerDoubleHeightBold')}${reason}${rule('=')}\n`;
}

/** Change that wasn't stored as a payment of its own. */
function surplus({ paiements, totalTTC }: TicketAImprimer): number {
  const paid = paiements
    .filter(({ typePaiement }) => typePaiement !== 'pourboire')
    .reduce((sum, { montant }) => sum + (montant ?? 0), 0);
  return exactAmount(paid - totalTTC);
}

/** The customer's receipt; from its second print on it says that it is a copy. */
export function generateTicketContent(
  ticket: TicketAImprimer,
  imprimante: Printer = null,
  printCount = 1,
): string {
  const { t } = i18n;
  const paper = paperFor(imprimante);
  const { width, line, ends, rule } = paper;
  const { dateCreation, lignes, paiements } = ticket;
  const codes = createTvaCodeMap(lignes);
  const change = surplus(ticket);
  const welcome = ConfigurationManagerService.getHeaderConfigurations().message_accueil;
  return [
    escPosCommands.reset,
    cancelledMark(ticket, paper),
    ticketHeader(paper),
    rule(),
    ends(`${formatDate(dateCreation)} ${formatTime(dateCreation)}`, `TICKET ${ticket.numero || 'N/A'}`),
    printCount > 1 &&
      line(t('services.ticket.duplicate'), 'centerBold') +
        ends(t('services.ticket.printTicketCount'), `#${printCount}`),
    line(t('services.ticket.vendeurPrefix') + (ticket.caissier || 'N/A')),
    rule(),
    noteBlock(ticket.commentaire, paper),
    articlesAndTotal(ticket, codes, paper),
    rule(),
    line(t('services.ticket.payment'), 'doubleHeightBold'),
    ...paiements.map((paiement) => paiementLines(paiement, paper)),
    change > 0 && `${formatPaiementLine(t('services.ticket.cashReturn'), -change, width)}\n`,
    rule(),
    line(t('services.ticket.vat'), 'bold'),
    ticket.totalTVA && ticket.totalHT && ticket.totalTTC && tvaTable(ticket, codes, paper),
    rule(),
    ends(t('services.ticket.articleCount'), compterArticles(lignes)),
    cardReceipts(paiements, paper),
    welcome && `\n${line(welcome, 'center')}`,
    line(`Quillora POS - V${appManifest.version}`, 'center'),
    '\n\n\n',
    paper.cut,
  ]
    .filter(Boolean)
    .join('');
}
