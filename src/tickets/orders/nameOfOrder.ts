import type { Ticket } from '../../data/records';
import { i18n } from '../../i18n/i18n';

/** As those know it who serve and cook it: by its table, else by its comment ("Conti, 21:30"), else by its number. */
export function nameOfOrder({
  table,
  commentaire,
  numero,
}: Readonly<Pick<Ticket, 'table' | 'commentaire'>> & { readonly numero: string | null }): string {
  if (table) return i18n.t('ticket.components.pendingTickets.tableLabel', { table });
  const [comment] = commentaire?.split('\n') ?? [];
  return comment || i18n.t('ticket.components.ticketPreview.ticketTitle', { numero: numero ?? '?' });
}
