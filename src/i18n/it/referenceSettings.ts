/*
 * An empty Italian table, tied to the French one by type.
 */
import type { referenceSettings as fr } from '../fr/referenceSettings';
import type { Translation } from '../TextKey';

export const referenceSettings: Translation<typeof fr> = {};
