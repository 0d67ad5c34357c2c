/*
 * Builds the text of a receipt for the screen out of the same helpers that serve printing. They
 * write onto a Paper, and sheetOf supplies one whose methods return plain strings of a fixed width
 * instead of printer commands. generatePreviewContent makes that sheet once and hands it to each
 * helper, so that all parts agree on the width. The currency, the welcome text and the language
 * are read while the text is built, so the same sale can read differently after a change of
 * settings.
 */
import { appManifest } from '../../appManifest';
import { compterArticles } from '../../data/compterArticles';
import { formatDateTime } from '../../data/dates/dateTexts';
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { exactAmount } from '../../data/money/roundToStep';
import { readSetting } from '../../data/settings/readSetting';
import { i18n } from '../../i18n/i18n';
import { PrintFormatService } from '../../printing/PrintFormatService';
import type { Paper } from '../../printing/paperFor';
import { remiseLabel } from '../../printing/receipts/articlesAndTotal';
import { cancelledMark } from '../../printing/receipts/cancelledMark';
import { cardReceipts } from '../../printing/receipts/cardReceipts';
import { createTvaCodeMap } from '../../printing/receipts/createTvaCodeMap';
import { ligneTicketParts } from '../../printing/receipts/ligneTicketParts';
import { paiementLines } from '../../printing/receipts/paiementLines';
import { surplus } from '../../printing/receipts/surplus';
import type { LigneAImprimer, TicketAImprimer } from '../../printing/receipts/TicketAImprimer';
import { usualHeader } from '../../printing/receipts/ticketHeader';
import { tvaLines } from '../../printing/receipts/tvaTable';

/**
 * Called without its object from here on, so it must not depend on "this".
 */
const { centerText } = PrintFormatService;

/**
 * Asks for the active currency on each call; a code kept from module load would outlive a change
 * of currency.
 */
const montant = (value: number) => `${value.toFixed(2)} ${getDeviseActive().code}`;

/** Ends that are too long together touch each other. */
const aligned = (left: string, right: string, width: number) =>
  left + ' '.repeat(Math.max(0, width - left.length - right.length)) + right;

/** A sheet on the screen: it has the places of a printed one, and keeps the accents. */
function sheetOf(width: number): Paper {
  return {
    width,
    // Styles that don't start with "center" leave the text as it is. Null and undefined become an
    // empty line rather than those words.
    line: (text, style = 'normal') => {
      const shown = String(text ?? '');
      return `${style.startsWith('center') ? centerText(shown, width) : shown}\n`;
    },
    ends: (left, right) => `${aligned(String(left ?? ''), String(right ?? ''), width)}\n`,
    rule: (sign = '-') => `${sign.repeat(width)}\n`,
    cut: '',
  };
}

/**
 * The options stand under their article and the line's discount under them. A line for which
 * ligneTicketParts finds no parts still takes a place on the receipt, so that one bad article
 * doesn't keep the rest from being shown.
 */
function lineOf(ligne: LigneAImprimer, codes: ReadonlyMap<number, string>, { line, ends }: Paper): string {
  const parts = ligneTicketParts(ligne, codes, montant);
  if (!parts) return line('Article invalide');
  const { count, label, price, options, remise } = parts;
  return [
    ends(count + label, price),
    ...options.map((option) => ends(option.label, option.price)),
    remise ? line(remise) : '',
  ].join('');
}

/** Only the customer's own copies. */
const customerReceipts = (paiements: TicketAImprimer['paiements']) =>
  paiements.map((paiement) => ({
    ...paiement,
    recusCB: paiement.recusCB?.map(({ receiptClient }) => ({ receiptClient })),
  }));

export const TicketPreviewService = {
  /** A stored sale as its receipt reads, in lines of this many characters. */
  generatePreviewContent(ticket: TicketAImprimer, width = 48): string {
    const { t } = i18n;
    const sheet = sheetOf(width);
    const { line, ends, rule } = sheet;
    const { dateCreation, lignes, paiements, totalTTC, totalTVA, totalHT } = ticket;
    // The article lines and the VAT table must share this map: the letter after a price is
    // explained only by the row with the same letter.
    const codes = createTvaCodeMap(lignes);
    // Without a discount the whole subtotal block is left out. With one it is added back for the
    // subtotal: 46.90 + 5.20 gives 52.10.
    const remise = ticket.remise ?? 0;
    const change = surplus(ticket);
    const welcome = readSetting('message_accueil');
    // Parts that don't apply come out as false, 0, null or an empty string. They are filtered out
    // before the join, which would otherwise write "false" or "0" into the receipt.
    return [
      cancelledMark(ticket, sheet),
      usualHeader(sheet),
      rule(),
      ends(formatDateTime(dateCreation), `TICKET ${ticket.numero || 'N/A'}`),
      line(t('services.ticket.vendeurPrefix') + (ticket.caissier || 'N/A')),
      rule(),
      ...lignes.map((ligne) => lineOf(ligne, codes, sheet)),
      remise > 0 &&
        rule() +
          ends(t('services.ticket.subtotal'), montant(exactAmount(totalTTC + remise))) +
          ends(remiseLabel(ticket), `-${montant(remise)}`),
      rule(),
      ends(t('services.ticket.totalTTC'), montant(totalTTC)),
      rule(),
      line(t('services.ticket.payment')),
      ...paiements.map((paiement) => paiementLines(paiement, sheet, getDeviseActive().code)),
      change > 0 && ends(`${t('services.ticket.cashReturn')}:`, montant(change)),
      rule(),
      line(t('services.ticket.vat')),
      totalTVA &&
        totalHT &&
        totalTTC &&
        tvaLines(ticket, codes, width)
          .map((row) => line(row))
          .join(''),
      rule(),
      ends(t('services.ticket.articleCount'), compterArticles(lignes)),
      cardReceipts(customerReceipts(paiements), sheet),
      line(welcome || 'Merci de votre visite !', 'center'),
      line(`Quillora POS - V${appManifest.version}`, 'center'),
    ]
      .filter(Boolean)
      .join('');
  },
};
