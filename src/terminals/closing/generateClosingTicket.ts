/*
 * Builds the ticket of a closing as lines of text and printer orders, fitted to the line width of
 * the register's own printer. Texts from the operator's name and the terminal lose their control
 * characters first, line breaks excepted. Whatever the closing lacks is then left out together
 * with its title.
 */
import { AccountingDateService } from '../../data/dates/AccountingDateService';
import { readSetting } from '../../data/settings/readSetting';
import type { NewRecord } from '../../data/store/Stored';
import { ImprimanteService } from '../../printing/ImprimanteService';
import { lineWidthOf } from '../../printing/lineWidthOf';
import { PrintFormatService } from '../../printing/PrintFormatService';
import { terminalModelOf } from '../TERMINAL_MODELS';

/** A closing of the terminal's day, stored or about to be. */
export type Cloture = Readonly<NewRecord<'ClotureTpe'>>;

/** What others have written, without what a printer would take for an order, such as to open the drawer. */
const written = (text: string | null | undefined) => text?.replace(/[^\P{Cc}\n]/gu, '');

/** The closing's ticket for the register's own printer. */
export function generateClosingTicket(cloture: Cloture): string {
  const width = lineWidthOf(ImprimanteService.getImprimanteCaisse());
  const { getEscPosCommands, formatStyledText, separatorLine } = PrintFormatService;
  const { reset, cutPartial } = getEscPosCommands();
  const { dateCreation, success, tpeModel } = cloture;
  // The names must stand in the same order as the list below, since they are matched by position.
  const [utilisateur, error, receiptMerchant, receiptClient] = [
    cloture.utilisateur,
    cloture.error,
    cloture.receiptMerchant,
    cloture.receiptClient,
  ].map(written);
  const business = readSetting('nom_entreprise');
  // For a terminal whose detail is "brands", receiptClient holds sums by kind of card, not a
  // customer's slip.
  const clientTitle =
    terminalModelOf(tpeModel).closing?.detail === 'brands' ? 'DÉTAIL PAR MARQUE' : 'TICKET CLIENT';
  // An absent text makes its entry empty or null, and the filter at the end drops it. Without a
  // merchant receipt, its title and the rule below it go too.
  const lines = [
    reset,
    formatStyledText('CLOTURE TPE', 'centerDoubleHeightBold', width),
    business && formatStyledText(business, 'center', width),
    separatorLine('=', width),
    `Date : ${AccountingDateService.formatRealDate(dateCreation)}`,
    utilisateur && `Caissier : ${utilisateur}`,
    `Statut : ${success ? 'Succès' : 'Échec'}`,
    error && `Erreur : ${error}`,
    separatorLine('-', width),
    receiptMerchant && formatStyledText('TICKET COMMERCANT', 'centerBold', width),
    receiptMerchant,
    receiptMerchant && separatorLine('-', width),
    receiptClient && formatStyledText(clientTitle, 'centerBold', width),
    receiptClient,
  ];
  // Added after the filter, which would also remove these empty lines that feed the paper before
  // the cut.
  const end = ['', '', separatorLine('=', width), '', '', cutPartial];
  return [...lines.filter(Boolean), ...end].join('\n');
}
