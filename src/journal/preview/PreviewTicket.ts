import type { FieldsOf } from '../../data/copyFields';
import type { ModePaiement } from '../../data/records';
import type { PaiementLu, TicketLu } from '../../tickets/readTicket';

export type ModeDePaiement = Pick<ModePaiement, 'id' | 'libelle' | 'icone' | 'library'>;

/** A stored sale as the journal shows it and acts on it. */
export type PreviewTicket = FieldsOf<'Ticket'> & {
  readonly nbArticles: number;
  readonly lignes: TicketLu['lignes'];
  /** `modePaiement` is null once the mode is deleted. */
  readonly paiements: readonly (PaiementLu & { readonly modePaiement: ModeDePaiement | null })[];
};
