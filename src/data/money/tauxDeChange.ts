import type { ObjectStore } from '../store/ObjectStore';

/** What one unit of the second currency is worth in the default one until a better rate is known. */
export const TAUX_INITIAL = 0.95;

/** Two decimals, or four significant digits for weak currencies, whose rate would otherwise vanish. */
export function arrondiTaux(taux: number): number {
  return taux >= 0.1 ? Math.round(taux * 100) / 100 : Number(taux.toPrecision(4));
}

/** Makes every rate relative to a new default currency. Runs inside the caller's write transaction. */
export function rebaseTaux(realm: ObjectStore, code: string): void {
  const devises = realm.all('Devise').toArray();
  const former = devises.find((devise) => devise.code === code)?.tauxChange || TAUX_INITIAL;
  const dateModification = new Date();
  for (const devise of devises) {
    devise.tauxChange = devise.code === code ? 1 : arrondiTaux(devise.tauxChange / former);
    devise.dateModification = dateModification;
  }
}

/** Rates as they are kept: beside these members, one for each currency code in lower case, in units for one of the base. */
export type ExchangeRatesCache = {
  readonly lastUpdated: string;
  readonly source: string;
  readonly base: string;
  readonly [code: string]: string | number;
};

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
