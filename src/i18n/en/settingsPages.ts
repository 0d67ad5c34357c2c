/*
 * An empty table, kept because the English index imports it.
 */
import type { settingsPages as fr } from '../fr/settingsPages';
import type { Translation } from '../TextKey';

export const settingsPages: Translation<typeof fr> = {};
