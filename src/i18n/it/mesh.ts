/*
 * An empty Italian table, checked against the French one by type.
 */
import type { mesh as fr } from '../fr/mesh';
import type { Translation } from '../TextKey';

export const mesh: Translation<typeof fr> = {};
