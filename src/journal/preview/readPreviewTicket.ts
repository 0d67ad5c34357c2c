/*
 * Reads a stored ticket and fills in what the preview shows beside it: the payment modes, a name
 * for articles that are gone, and the article count.
 */
import { compterArticles } from '../../data/compterArticles';
import { readTicket } from '../../tickets/readTicket';
import { modeDePaiement } from './modeDePaiement';
import type { PreviewTicket } from './PreviewTicket';

/** Null when there is no ticket with this id. */
export function readPreviewTicket(id: string): PreviewTicket | null {
  const ticket = readTicket(id);
  if (!ticket) return null;
  const paiements = ticket.paiements.map((paiement) => ({
    ...paiement,
    modePaiement: modeDePaiement(paiement.modePaiementId),
  }));
  const lignes = ticket.lignes.map((ligne) => ({
    ...ligne,
    article: ligne.article ?? { libelle: 'Article inconnu' },
  }));
  // Counts the lines as stored, before a missing article was given its substitute name.
  return { ...ticket, lignes, nbArticles: compterArticles(ticket.lignes), paiements };
}
