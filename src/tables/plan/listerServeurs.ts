/*
 * Lists the operators found on the open tickets, each once, sorted by name in French order.
 */
import type { Utilisateur } from '../../data/records';
import { type TicketOuvert, ticketsParCode } from './ticketsParCode';

export type Serveur = { readonly id: string; readonly nom: string };

export function nomDuServeur({ id, prenom, nom }: Pick<Utilisateur, 'id' | 'prenom' | 'nom'>): string {
  // Missing parts of the name are skipped; with neither, the id is shown instead.
  return [prenom, nom].filter(Boolean).join(' ') || id;
}

/** Who serves the open tables, by name. */
export function listerServeurs(tickets: readonly TicketOuvert[]): Serveur[] {
  const serveurs = new Map<string, Serveur>();
  for (const { ticket } of ticketsParCode(tickets).values()) {
    const { utilisateur } = ticket;
    // Keyed by id, so an operator with several tables gets one entry; tickets without an operator
    // add none.
    if (utilisateur) serveurs.set(utilisateur.id, { id: utilisateur.id, nom: nomDuServeur(utilisateur) });
  }
  return [...serveurs.values()].sort((a, b) => a.nom.localeCompare(b.nom, 'fr'));
}
