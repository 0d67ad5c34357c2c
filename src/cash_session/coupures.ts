import { arrondiPourDevise } from '../data/money/roundToStep';

/** How many there are of each note and coin, which are written as numbers: "100", "0.05". */
export type ComptageCoupures = Readonly<Record<string, number>>;

type Coupures = { readonly billets: readonly number[]; readonly pieces: readonly number[] };

const COUPURES: Readonly<Record<string, Coupures>> = {
  CHF: { billets: [1000, 200, 100, 50, 20, 10], pieces: [5, 2, 1, 0.5, 0.2, 0.1, 0.05] },
  EUR: { billets: [500, 200, 100, 50, 20, 10, 5], pieces: [2, 1, 0.5, 0.2, 0.1, 0.05, 0.02, 0.01] },
};

/** The notes and coins of a currency; null where its amounts can only be typed. */
export function getCoupures(codeDevise: string): Coupures | null {
  return COUPURES[codeDevise.trim().toUpperCase()] ?? null;
}

export function totalDepuisCoupures(
  comptage: ComptageCoupures | null | undefined,
  codeDevise: string,
): number {
  const total = Object.entries(comptage ?? {})
    .map(([coupure, nombre]) => (nombre > 0 ? Number(coupure) * nombre : 0))
    .filter(Number.isFinite)
    .reduce((sum, montant) => sum + montant, 0);
  return arrondiPourDevise(total, codeDevise);
}
