import { atLeast, atMost, both, type Conditions, contains, isNot } from '../../data/store/conditions';

export type NotesSearch = {
  readonly startDate?: Date | null;
  readonly endDate?: Date | null;
  /** A piece of the note. */
  readonly search?: string;
  /** Looks beyond the period. */
  readonly allHistory?: boolean;
};

/** Which tickets carry such a note. Orders that still wait don't count, cancelled sales do. */
export function buildTicketNotesFilter(wanted: NotesSearch = {}): Conditions<'Ticket'> {
  const { startDate, endDate, allHistory = false } = wanted;
  const piece = wanted.search?.trim();
  return {
    codecaisse: isNot(0),
    commentaire: both(isNot<string | null>(null), piece ? contains(piece) : isNot('')),
    ...(!allHistory && startDate && endDate && { dateCreation: both(atLeast(startDate), atMost(endDate)) }),
  };
}
