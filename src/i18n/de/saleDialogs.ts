/*
 * Gives the German side of the sale dialog texts, which has no entries because the French table
 * has none.
 */
import type { saleDialogs as fr } from '../fr/saleDialogs';
import type { Translation } from '../TextKey';

/**
 * The type rejects a German key that the French table lacks, so a new text starts there.
 */
export const saleDialogs: Translation<typeof fr> = {};
