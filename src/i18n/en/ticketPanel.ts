/*
 * An empty table whose export the English index needs.
 */
import type { ticketPanel as fr } from '../fr/ticketPanel';
import type { Translation } from '../TextKey';

export const ticketPanel: Translation<typeof fr> = {};
