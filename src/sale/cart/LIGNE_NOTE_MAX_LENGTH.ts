/**
 * Upper bound for the length of a cart line's note.
 */
export const LIGNE_NOTE_MAX_LENGTH = 60;
