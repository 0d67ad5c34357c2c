/*
 * Gives the German side of the cash session texts, with no entries because the French table has
 * none.
 */
import type { cashSession as fr } from '../fr/cashSession';
import type { Translation } from '../TextKey';

/**
 * A key added to the French table makes this object fail to compile until it is translated here.
 */
export const cashSession: Translation<typeof fr> = {};
