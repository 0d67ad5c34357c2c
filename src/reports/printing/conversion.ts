import { formatMontant } from '../../data/money/formatMontant';
import { getDeviseActive } from '../../data/money/getDeviseActive';

type Row = { readonly devise: string; readonly montant: number; readonly montantCHF: number };

/** As in "EUR 50.00 x 0.95 = 47.50 CHF"; null for a row in the register's own currency or without a value. */
export function conversion({ devise, montant, montantCHF }: Row): string | null {
  if (!devise || devise === getDeviseActive().code || !montant || !montantCHF) return null;
  const rate = (montantCHF / montant).toFixed(2);
  return `${devise} ${montant.toFixed(2)} x ${rate} = ${formatMontant(montantCHF)}`;
}
