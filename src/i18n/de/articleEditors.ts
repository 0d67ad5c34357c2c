/*
 * Gives the German side of the article editor texts, which is empty because the French table it is
 * typed against has no keys.
 */
import type { articleEditors as fr } from '../fr/articleEditors';
import type { Translation } from '../TextKey';

/**
 * The empty object compiles only while the French table is empty; the first key added there is
 * reported here until it has a German text.
 */
export const articleEditors: Translation<typeof fr> = {};
