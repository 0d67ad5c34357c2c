/** What one unit of the second currency is worth in the default one until a better rate is known. */
export const TAUX_INITIAL = 0.95;
