import { formatQuantite } from '../../data/formatQuantite';
import { formatMontant } from '../../data/money/formatMontant';
import { exactAmount } from '../../data/money/roundToStep';
import { prixDeLigne } from '../../payment/ticket/prixDeLigne';
import { cleanText } from '../cleanText';
import { PrintFormatService } from '../PrintFormatService';
import type { LigneAImprimer } from './TicketAImprimer';

const { formatAlignedLine, formatStyledText } = PrintFormatService;

/** An article as receipts and bills show it, with the options that cost something and the line's discount. */
export function formatLigneTicket(
  ligne: LigneAImprimer | null | undefined,
  width = 32,
  codes?: ReadonlyMap<number, string> | null,
): string {
  if (!ligne?.article) {
    console.warn('Ligne de ticket invalide:', ligne);
    return 'Article invalide';
  }
  const { article, quantite } = ligne;
  const remise = ligne.remise ?? 0;
  const { prixUnitaireBase, prixUnitaire } = prixDeLigne(ligne);
  const plein = exactAmount(quantite * prixUnitaire);
  const isFree = remise > 0 && remise >= plein;
  const code = (taux: number | null | undefined) => {
    const known = taux == null ? null : codes?.get(taux);
    return known ? ` ${known}` : '';
  };

  // The options stand on lines of their own: what is printed here and there adds up to the line's total.
  const net = exactAmount(quantite * prixUnitaireBase - remise);
  const unit = quantite > 1 ? `${(prixUnitaireBase - remise / quantite).toFixed(2)} ` : '';
  const price = cleanText((isFree ? 'OFFERT' : unit + formatMontant(net)) + code(ligne.tauxTVA));
  const count = `${formatQuantite(quantite)} `;
  const label = cleanText(article.libelle || article.nom || 'Article inconnu');
  const room = width - count.length - price.length - 1;
  const lines = [formatAlignedLine(count + (room > 0 ? label.slice(0, room) : label), price, width)];

  for (const option of ligne.sousArticles ?? []) {
    const unitaire = option.prixUnitaire ?? 0;
    if (unitaire <= 0) continue;
    const number = exactAmount((option.quantite || 1) * (quantite || 1));
    const amount = isFree ? 'OFFERT' : formatMontant(exactAmount(number * unitaire));
    lines.push(
      formatAlignedLine(
        `  ${number}x ${option.libelle ?? ''}`,
        amount + (option.montantTTC ? code(option.tauxTVA) : ''),
        width,
      ),
    );
  }
  if (remise > 0) {
    const percent = Math.round((remise / plein) * 100);
    const text = isFree
      ? `  Prix original: ${formatMontant(prixUnitaire)}`
      : `  Remise: -${formatMontant(remise)} (${percent}%)`;
    lines.push(formatStyledText(text, 'small', width));
  }
  return lines.join('\n');
}
