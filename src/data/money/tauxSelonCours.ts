import { arrondiTaux } from './arrondiTaux';
import type { ExchangeRatesCache } from './ExchangeRatesCache';

function unitsPerBase(rates: ExchangeRatesCache, code: string): number {
  if (code === rates.base) return 1;
  const units = rates[code.toLowerCase()];
  return typeof units === 'number' && units > 0 ? units : Number.NaN;
}

/**
 * What one unit of a currency is worth in the default one; null when the rates don't tell. They may still be
 * relative to the former default currency, when it was changed while they were on their way.
 */
export function tauxSelonCours(rates: ExchangeRatesCache, code: string, defaut: string): number | null {
  const taux = unitsPerBase(rates, defaut) / unitsPerBase(rates, code);
  return Number.isFinite(taux) && taux > 0 ? arrondiTaux(taux) : null;
}
