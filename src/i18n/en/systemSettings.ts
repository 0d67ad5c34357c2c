/*
 * An empty table; the English index spreads it without effect.
 */
import type { systemSettings as fr } from '../fr/systemSettings';
import type { Translation } from '../TextKey';

export const systemSettings: Translation<typeof fr> = {};
