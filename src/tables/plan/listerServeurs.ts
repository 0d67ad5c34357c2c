import { type TicketOuvert, ticketsParCode } from './ticketsParCode';

export type Serveur = { readonly id: string; readonly nom: string };

/** Who serves the open tables, by name. */
export function listerServeurs(tickets: readonly TicketOuvert[]): Serveur[] {
  const serveurs = new Map<string, Serveur>();
  for (const { ticket } of ticketsParCode(tickets).values()) {
    const { id, prenom, nom } = ticket.utilisateur ?? {};
    if (id) serveurs.set(id, { id, nom: [prenom, nom].filter(Boolean).join(' ') || id });
  }
  return [...serveurs.values()].sort((a, b) => a.nom.localeCompare(b.nom, 'fr'));
}
