import { TICKET_NOTE_MAX_LENGTH } from './TICKET_NOTE_MAX_LENGTH';

/** The note as it is kept: null when it says nothing. */
export function normaliserNote(texte: unknown, limite = TICKET_NOTE_MAX_LENGTH): string | null {
  if (typeof texte !== 'string') return null;
  return texte.trim().slice(0, limite) || null;
}
