/*
 * Writes the cancellation and its reason, if one was given, above a rule of "=" signs; a ticket
 * that still counts gives an empty string, which the receipt drops.
 */
import { i18n } from '../../i18n/i18n';
import type { Paper } from '../paperFor';
import type { TicketAImprimer } from './TicketAImprimer';

/** Stands above a receipt that no longer counts. */
export function cancelledMark({ annule, motifAnnulation }: TicketAImprimer, { line, rule }: Paper): string {
  if (!annule) return '';
  const { t } = i18n;
  const reason = motifAnnulation
    ? line(t('services.ticket.motifPrefix') + motifAnnulation, 'centerBold')
    : '';
  return `\n\n${line(t('services.ticket.cancelled'), 'centerDoubleHeightBold')}${reason}${rule('=')}\n`;
}
