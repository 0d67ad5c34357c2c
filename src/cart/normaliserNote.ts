export const TICKET_NOTE_MAX_LENGTH = 240;

export const LIGNE_NOTE_MAX_LENGTH = 60;

/** The note as it is kept: null when it says nothing. */
export function normaliserNote(texte: unknown, limite = TICKET_NOTE_MAX_LENGTH): string | null {
  if (typeof texte !== 'string') return null;
  return texte.trim().slice(0, limite) || null;
}
