import { exactAmount } from '../../data/money/roundToStep';
import type { LigneTicket } from '../../data/records';

/**
 * Gives a stored line another quantity and total, inside the caller's write transaction. Its discount, its VAT and
 * what its options take of it follow in proportion.
 */
export function resizeLine(ligne: LigneTicket, quantite: number, prixTotal: number): void {
  const ofQuantity = ligne.quantite ? quantite / ligne.quantite : 0;
  const ofTotal = ligne.prixTotal ? prixTotal / ligne.prixTotal : ofQuantity;
  ligne.quantite = exactAmount(quantite);
  ligne.prixTotal = exactAmount(prixTotal);
  ligne.remise = (ligne.remise ?? 0) * ofQuantity;
  ligne.montantTVA *= ofTotal;
  for (const option of ligne.sousArticles) {
    option.montantTVA *= ofTotal;
    option.montantTTC *= ofTotal;
  }
}
