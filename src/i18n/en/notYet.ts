/*
 * English notice for linking with the back office, typed by its French counterpart.
 */
import type { notYet as fr } from '../fr/notYet';
import type { Translation } from '../TextKey';

export const notYet: Translation<typeof fr> = {
  'notYet.pairing': 'This version cannot be linked to the back office yet.',
};
