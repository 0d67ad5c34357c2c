/*
 * Works out the texts of a ticket line and leaves widths and fonts to the caller, who can also
 * pass another way of writing amounts. The article's price is what the line's total leaves once
 * its options are taken off, so that the printed rows add up.
 */
import { montantDeLArticle, montantDeLOption } from '../../cart/lines/montantsDeLigne';
import { formatQuantite } from '../../data/formatQuantite';
import { formatMontant } from '../../data/money/formatMontant';
import { arrondiCentime, exactAmount } from '../../data/money/roundToStep';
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
  const { prixUnitaire } = prixDeLigne(ligne);
  const plein = exactAmount(quantite * prixUnitaire);
  // Only a discount makes a line free; an article that simply costs 0 is printed with its price.
  const isFree = remise > 0 && ligne.prixTotal === 0;
  const code = (taux: number | null | undefined) => {
    const known = taux == null ? null : codes?.get(taux);
    return known ? ` ${known}` : '';
  };
  // Taken from the line's total: 28.00 for two burgers, each with cheese at 1.50, leaves 25.00.
  const net = montantDeLArticle(ligne.prixTotal, quantite, ligne.sousArticles);
  // The discount belongs to the whole line and is first spread over the quantity: 16.00 - 4.00 / 2
  // = 14.00, less 1.50 for the cheese, gives 12.50 each.
  const netUnit = montantDeLArticle(prixUnitaire - remise / quantite, 1, ligne.sousArticles);
  // For one piece or a share of one, the price of a unit is left out and only the amount of the
  // line is shown.
  const unit = quantite > 1 ? `${netUnit.toFixed(2)} ` : '';
  const options = (ligne.sousArticles ?? []).flatMap((option) => {
    // An option that is free or makes the article cheaper gets no row; its reduction stays within
    // the article's price.
    if ((option.prixUnitaire ?? 0) <= 0) return [];
    const number = formatQuantite((option.quantite || 1) * quantite);
    const amount = isFree ? 'OFFERT' : montant(montantDeLOption(option, quantite));
    return [
      {
        label: `  ${number}x ${option.libelle ?? ''}`,
        price: amount + (option.montantTTC ? code(option.tauxTVA) : ''),
      },
    ];
  });
  const percent = Math.round((remise / plein) * 100);
  // Used only for a discount above zero. One below zero, as on a line sold above its price, isn't
  // printed.
  const reduction = isFree
    ? `  Prix original: ${montant(arrondiCentime(prixUnitaire))}`
    : `  Remise: -${montant(arrondiCentime(remise))} (${percent}%)`;
  return {
    count: `${formatQuantite(quantite)} `,
    label: article.libelle || article.nom || 'Article inconnu',
    price: (isFree ? 'OFFERT' : unit + montant(net)) + code(ligne.tauxTVA),
    options,
    remise: remise > 0 ? reduction : null,
  };
}
