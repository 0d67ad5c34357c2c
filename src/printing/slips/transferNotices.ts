/*
 * Builds the text, printer commands included, of the slips that announce a move from one table to
 * another. The two exported functions only choose the title and what stands above and below the
 * table numbers; one shared layout adds rules, date and cut for the given printer. Nothing is sent
 * from here: the caller gets a string.
 */
import { formatDateTime } from '../../data/dates/dateTexts';
import { formatQuantite } from '../../data/formatQuantite';
import { i18n } from '../../i18n/i18n';
import { cleanText } from '../cleanText';
import { escPosCommands } from '../escPosCommands';
import { PrintFormatService } from '../PrintFormatService';
import { type Printer, paperFor } from '../paperFor';
import type { ProductionItem } from './ProductionItem';

const { reset, alignLeft, alignCenter, fontSize1, fontSize4 } = escPosCommands;

/** What both notices tell. */
export type Transfer = {
  readonly sourceTableNumber: string | number;
  readonly destinationTableNumber: string | number;
  readonly date: Date;
};

type Texts = { readonly title: string; readonly aboveTables?: string; readonly belowTables: string };

/**
 * Puts aboveTables and belowTables in as they come, so callers must clean them and end their lines
 * first.
 */
function notice(
  imprimante: Printer,
  { sourceTableNumber, destinationTableNumber, date }: Transfer,
  { title, aboveTables = '', belowTables }: Texts,
): string {
  const { line, rule, cut } = paperFor(imprimante);
  const when = `${i18n.t('services.productionPrint.datePrefix')}${formatDateTime(date)}`;
  const tables = cleanText(`Table ${sourceTableNumber} > ${destinationTableNumber}`);
  // Size and alignment are set back right after the table numbers, or what follows would print
  // large and centred too.
  return [
    `${reset}${alignCenter}${rule('*')}${line(title, 'centerBold')}${rule('*')}`,
    `${alignLeft}${cleanText(when)}\n${aboveTables}`,
    `${alignCenter}${fontSize4}${tables}${fontSize1}\n${alignLeft}${belowTables}`,
    `\n${rule()}\n\n\n${cut}`,
  ].join('');
}

/** Tells a station that a whole order has moved. */
export function tableTransferNotice(
  imprimante: Printer,
  transfer: Transfer,
  { ticket, merged }: { readonly ticket: string; readonly merged: boolean },
): string {
  const { t } = i18n;
  return notice(imprimante, transfer, {
    title: t('services.productionPrint.tableTransfer'),
    aboveTables: `${cleanText(t('services.productionPrint.ticketPrefix') + ticket)}\n`,
    belowTables: merged ? `${cleanText(t('services.productionPrint.mergeAction'))}\n` : '',
  });
}

/** Tells a station which of its dishes have moved. */
export function itemTransferNotice(
  imprimante: Printer,
  transfer: Transfer,
  items: readonly ProductionItem[],
): string {
  const { toEscPosBytes } = PrintFormatService;
  const dishes = items.map(
    ({ quantity, article }) =>
      `- ${formatQuantite(quantity)}x ${toEscPosBytes(cleanText(article.nom, { preserveCjk: true }))}\n`,
  );
  const title = i18n.t('services.productionPrint.itemTransfer');
  // Without items the notice still names both tables, with no dishes below them.
  return notice(imprimante, transfer, { title, belowTables: `\n${dishes.join('')}` });
}
