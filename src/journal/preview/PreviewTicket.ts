import type { FieldsOf } from '../../data/copyFields';
import type { ModePaiement } from '../../data/records';
import type { LigneLue, PaiementLu } from '../../tickets/readTicket';

export type ModeDePaiement = Pick<ModePaiement, 'id' | 'libelle' | 'icone' | 'library'>;

/** A stored sale as the journal shows it and acts on it. */
export type PreviewTicket = FieldsOf<'Ticket'> & {
  readonly nbArticles: number;
  /** A line whose article was deleted keeps its price, under a name that says so. */
  readonly lignes: readonly (Omit<LigneLue, 'article'> & {
    readonly article: { readonly libelle: string };
  })[];
  /** `modePaiement` is null once the mode is deleted. */
  readonly paiements: readonly (PaiementLu & { readonly modePaiement: ModeDePaiement | null })[];
};
