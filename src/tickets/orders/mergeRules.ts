import type { Ticket } from '../../data/records';
import { addSent, readSent, sentText } from '../sent/sentQuantities';
import { remiseGlobaleDuTicket } from './remiseGlobaleDuTicket';

type Text = string | null | undefined;

/** The order that takes in the others: the oldest, and every register picks the same one. */
export function choisirTicketConserve<T extends Pick<Ticket, 'id' | 'dateCreation'>>(
  tickets: readonly T[],
): T | null {
  const [oldest = null] = tickets.toSorted(
    (a, b) => a.dateCreation.getTime() - b.dateCreation.getTime() || (a.id < b.id ? -1 : 1),
  );
  return oldest;
}

export function fusionnerQuantitesImprimees(kept: Text, absorbed: Text): string {
  return sentText(addSent(readSent(kept), readSent(absorbed)));
}

function readSuites(text: Text): Record<string, unknown> {
  try {
    const suites: unknown = JSON.parse(text || '{}');
    return suites && typeof suites === 'object' && !Array.isArray(suites) ? { ...suites } : {};
  } catch {
    return {};
  }
}

/** A course that was called for either order has been called; the kept order's time counts. */
export function fusionnerSuitesAppelees(kept: Text, absorbed: Text): string | null {
  const suites = { ...readSuites(absorbed), ...readSuites(kept) };
  return Object.keys(suites).length > 0 ? JSON.stringify(suites) : null;
}

export function fusionnerCommentaires(kept: Text, absorbed: Text): string | null {
  const notes = [kept, absorbed].map((note) => note?.trim()).filter(Boolean);
  return [...new Set(notes)].join(' / ') || null;
}

export function remisesGlobalesDifferentes(
  tickets: readonly Pick<Ticket, 'remiseType' | 'remiseValeur' | 'remiseLibelle'>[],
): boolean {
  const remises = tickets.map(remiseGlobaleDuTicket).filter((remise) => remise !== null);
  return new Set(remises.map(({ type, valeur }) => `${type} ${valeur}`)).size > 1;
}

/** What tells the orders of one table apart. */
export function resumerCommande({ id, caissier, dateCreation, lignes, totalTTC }: Ticket) {
  return {
    id,
    caissier,
    dateCreation,
    nbArticles: lignes.reduce((sum, { quantite }) => sum + quantite, 0),
    total: totalTTC,
  };
}
