import { i18n } from '../../i18n/i18n';
import { PrintFormatService } from '../PrintFormatService';
import type { Paper } from '../paperFor';

/** What the operator has written about the sale; empty without a note. */
export function noteBlock(note: string | null | undefined, { width, line, rule }: Paper): string {
  const parts = (note ?? '')
    .split('\n')
    .map((part) => part.trim())
    .filter(Boolean);
  if (parts.length === 0) return '';
  return (
    line(i18n.t('services.ticket.noteLibreTitre'), 'centerBold') +
    parts.map((part) => `${PrintFormatService.formatStyledTextWithWrap(part, 'normal', width)}\n`).join('') +
    rule()
  );
}
