/*
 * A single Italian message: this version can't be paired with the back office.
 */
import type { notYet as fr } from '../fr/notYet';
import type { Translation } from '../TextKey';

export const notYet: Translation<typeof fr> = {
  'notYet.pairing': 'Questa versione non può ancora essere associata al back office.',
};
