import { formatMontant } from '../data/money/formatMontant';

/** What a discount takes off, as its name is followed by it. */
export const texteDeRemise = ({
  type,
  valeur,
}: {
  readonly type: string;
  readonly valeur: number;
}): string => (type === 'pourcentage' ? `${valeur}%` : formatMontant(valeur));
