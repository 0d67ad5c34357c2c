/*
 * Gives the German notice that this version cannot yet be paired with the back office.
 */
import type { notYet as fr } from '../fr/notYet';
import type { Translation } from '../TextKey';

/**
 * Typed against the French table, so removing a key there makes its leftover translation here a
 * compile error.
 */
export const notYet: Translation<typeof fr> = {
  'notYet.pairing': 'Diese Version lässt sich noch nicht mit dem Backoffice verknüpfen.',
};
