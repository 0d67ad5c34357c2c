import { formatQuantite } from '../../data/formatQuantite';
import { formatMontant } from '../../data/money/formatMontant';
import { exactAmount } from '../../data/money/roundToStep';
import { prixDeLigne } from '../../tickets/prixDeLigne';
import type { LigneAImprimer } from './TicketAImprimer';

/**
 * What a receipt says of a line: the article, the options that cost something, and the line's discount. The options
 * stand on lines of their own: what is written here and there adds up to the line's total. Null without an article.
 */
export function ligneTicketParts(
  ligne: LigneAImprimer | null | undefined,
  codes: ReadonlyMap<number, string> | null | undefined,
  montant: (value: number) => string = formatMontant,
) {
  if (!ligne?.article) {
    console.warn('Ligne de ticket invalide:', ligne);
    return null;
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
  const net = exactAmount(quantite * prixUnitaireBase - remise);
  const unit = quantite > 1 ? `${(prixUnitaireBase - remise / quantite).toFixed(2)} ` : '';
  const options = (ligne.sousArticles ?? []).flatMap((option) => {
    const unitaire = option.prixUnitaire ?? 0;
    if (unitaire <= 0) return [];
    const number = exactAmount((option.quantite || 1) * (quantite || 1));
    const amount = isFree ? 'OFFERT' : montant(exactAmount(number * unitaire));
    return [
      {
        label: `  ${number}x ${option.libelle ?? ''}`,
        price: amount + (option.montantTTC ? code(option.tauxTVA) : ''),
      },
    ];
  });
  const percent = Math.round((remise / plein) * 100);
  const reduction = isFree
    ? `  Prix original: ${montant(prixUnitaire)}`
    : `  Remise: -${montant(remise)} (${percent}%)`;
  return {
    count: `${formatQuantite(quantite)} `,
    label: article.libelle || article.nom || 'Article inconnu',
    price: (isFree ? 'OFFERT' : unit + montant(net)) + code(ligne.tauxTVA),
    options,
    remise: remise > 0 ? reduction : null,
  };
}
