/*
 * Builds the block that receipts and bills share: the lines sold, a subtotal and discount when the
 * whole ticket has one, and the total with its value in euros where there is one. Each part brings
 * its own line feed, so the parts are joined without a separator once the ones that don't apply
 * are filtered out.
 */
import { formatMontant } from '../../data/money/formatMontant';
import { exactAmount } from '../../data/money/roundToStep';
import { i18n } from '../../i18n/i18n';
import { PrintFormatService } from '../PrintFormatService';
import type { Paper } from '../paperFor';
import { formatLigneTicket } from './formatLigneTicket';
import { getConvertedTotalEurLine } from './getConvertedTotalEurLine';
import type { DocumentDeVente } from './TicketAImprimer';

/** What the discount on the whole ticket is called. */
export function remiseLabel({ remiseLibelle, remiseType, remiseValeur }: DocumentDeVente): string {
  const label = remiseLibelle?.toUpperCase() || i18n.t('services.ticket.discount');
  // The rate is added only to a percentage: "Fidélité" with a value of 10 becomes "FIDÉLITÉ
  // (10%)".
  return remiseType === 'pourcentage' && remiseValeur ? `${label} (${remiseValeur}%)` : label;
}

/** What was sold and what it costs, as receipts and bills show it. */
export function articlesAndTotal(
  sold: DocumentDeVente,
  codes: ReadonlyMap<number, string>,
  { width, line, ends, rule }: Paper,
): string {
  const { lignes, totalTTC } = sold;
  const remise = sold.remise ?? 0;
  const { formatAlignedLine, formatDoubleHeightAlignedLine } = PrintFormatService;
  const { t } = i18n;
  const euros = getConvertedTotalEurLine(totalTTC);
  // The total is already net of the discount, so the subtotal adds it back: 45.00 after a discount
  // of 5.00 prints 50.00, then -5.00, then 45.00.
  return [
    ...lignes.map((ligne) => `${formatLigneTicket(ligne, width, codes)}\n`),
    remise > 0 &&
      rule() +
        ends(t('services.ticket.subtotal'), formatMontant(exactAmount(totalTTC + remise))) +
        ends(remiseLabel(sold), `-${formatMontant(remise)}`),
    rule(),
    `${formatDoubleHeightAlignedLine(t('services.ticket.totalTTC'), formatMontant(totalTTC), width)}\n`,
    euros && line(formatAlignedLine('', euros, width), 'small'),
  ]
    .filter(Boolean)
    .join('');
}
