/*
 * Puts the customer's receipt together as one string of text and printer codes, from the reset to
 * the cut. The paper made for the printer is handed to the helpers that write each block, so that
 * they share one width and one set of line styles. Nothing is stored or counted here: the caller
 * says which print this is.
 */
import { appManifest } from '../../appManifest';
import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import { compterArticles } from '../../data/compterArticles';
import { formatDateTime } from '../../data/dates/dateTexts';
import { i18n } from '../../i18n/i18n';
import { escPosCommands } from '../escPosCommands';
import { PrintFormatService } from '../PrintFormatService';
import { type Printer, paperFor } from '../paperFor';
import { articlesAndTotal } from './articlesAndTotal';
import { cancelledMark } from './cancelledMark';
import { cardReceipts } from './cardReceipts';
import { createTvaCodeMap } from './createTvaCodeMap';
import { noteBlock } from './noteBlock';
import { paiementLines } from './paiementLines';
import { surplus } from './surplus';
import type { TicketAImprimer } from './TicketAImprimer';
import { ticketHeader } from './ticketHeader';
import { tvaTable } from './tvaTable';

const { formatPaiementLine } = PrintFormatService;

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
  // One map serves both the articles and the VAT table, so that a letter beside an article means
  // the same rate in the table.
  const codes = createTvaCodeMap(lignes);
  // Payments without tips, less the total: 50.00 paid for 44.00 leaves 6.00, printed as -6.00.
  // Change that is stored as a payment of -6.00 brings this to 0, so it isn't printed a second
  // time.
  const change = surplus(ticket);
  const welcome = ConfigurationManagerService.getHeaderConfigurations().message_accueil;
  // The order of the entries is the order on the paper. Whatever is false, null, empty or 0 is
  // filtered out before joining, which is why a total of 0 in front of the VAT table leaves the
  // table out instead of printing "0". The VAT heading stays in that case.
  return [
    escPosCommands.reset,
    cancelledMark(ticket, paper),
    ticketHeader(paper),
    rule(),
    ends(formatDateTime(dateCreation), `TICKET ${ticket.numero || 'N/A'}`),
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
