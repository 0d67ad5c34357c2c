/*
 * Carries enough of a stored sale to draw it, order it by date and find it again, with each
 * payment cut down to its kind.
 */
import type { ModeDePaiement } from '../preview/PreviewTicket';

/** What the journal's list shows of a sale. */
export type JournalRow = {
  readonly id: string;
  readonly numero: string;
  readonly dateCreation: Date;
  readonly caissier: string | null;
  readonly table: string | null;
  readonly totalTTC: number;
  readonly annule: boolean;
  readonly nbArticles: number;
  readonly paiements: readonly {
    readonly typePaiement: string | null;
    readonly modePaiement: ModeDePaiement | null;
  }[];
};
