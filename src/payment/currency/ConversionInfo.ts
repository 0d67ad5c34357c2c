import type { Devise } from '../../data/records';

/** An amount in the active currency, and what it is in a foreign one. */
export type ConversionInfo = {
  readonly devise: Devise;
  readonly totalBase: number;
  readonly totalEnDeviseEtrangere: number;
  /** What one foreign unit is worth in the active currency. */
  readonly tauxChange: number;
  readonly formattedTotalBase: string;
  readonly formattedTotalEtranger: string;
};
