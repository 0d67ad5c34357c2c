/*
 * An empty table that the English index still imports and spreads.
 */
import type { catalogueDialogs as fr } from '../fr/catalogueDialogs';
import type { Translation } from '../TextKey';

export const catalogueDialogs: Translation<typeof fr> = {};
