import { findDevise } from './devises';
import { getDeviseActive } from './getDeviseActive';
import { type Montant, montantEnNombre } from './roundToStep';

type Options = {
  /** The currency of the amount, when it isn't the active one. */
  readonly codeDevise?: string | null;
  readonly position?: 'prefixe' | 'suffixe';
};

function symbolePour(codeDevise: string | null | undefined): string {
  const active = getDeviseActive();
  if (!codeDevise || codeDevise === active.code) return active.symbole;
  try {
    return findDevise(codeDevise)?.symbole || codeDevise;
  } catch {
    return codeDevise;
  }
}

/** An amount as screens and receipts show it: "12.50 CHF". It isn't rounded to what can be paid. */
export function formatMontant(montant: Montant, { codeDevise, position }: Options = {}): string {
  const nombre = montantEnNombre(montant).toFixed(2);
  const symbole = symbolePour(codeDevise);
  return position === 'prefixe' ? `${symbole} ${nombre}` : `${nombre} ${symbole}`;
}
