/** Rates as they are kept: beside these members, one for each currency code in lower case, in units for one of the base. */
export type ExchangeRatesCache = {
  readonly lastUpdated: string;
  readonly source: string;
  readonly base: string;
  readonly [code: string]: string | number;
};
