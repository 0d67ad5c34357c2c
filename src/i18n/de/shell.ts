/*
 * Gives the German side of the shell texts, empty to match the French table.
 */
import type { shell as fr } from '../fr/shell';
import type { Translation } from '../TextKey';

/**
 * The annotation turns a French key without a German text into a compile error on this object.
 */
export const shell: Translation<typeof fr> = {};
