/*
 * Gathers the merchant's copies from all payments of a ticket and puts them on one slip, from the
 * printer's reset to the cut. Without any text it answers null before the paper is prepared, so
 * that the caller can tell there is nothing to print.
 */
import { i18n } from '../../i18n/i18n';
import { escPosCommands } from '../escPosCommands';
import { type Printer, paperFor } from '../paperFor';
import { terminalText } from './cardReceipts';

/**
 * The type is left open on purpose of the check below: what isn't a string counts as no receipt.
 */
type Receipt = { readonly receiptMerchant?: unknown };

/** Payments that are still being collected hold their receipt themselves, stored ones in a list. */
export type MerchantReceipts = {
  readonly numero?: string | null;
  readonly paiements: readonly (Receipt & { readonly recusCB?: readonly Receipt[] | null })[];
};

/** The merchant's copies of the card receipts; null when there are none. */
export function generateMerchantReceiptContent(
  { numero, paiements }: MerchantReceipts,
  imprimante: Printer = null,
): string | null {
  // Each payment is followed by its own list, so both ways of holding a receipt go through one
  // pass and the order of the payments is kept.
  const texts = paiements
    .flatMap((paiement) => [paiement, ...(paiement.recusCB ?? [])])
    .map(({ receiptMerchant }) => (typeof receiptMerchant === 'string' ? receiptMerchant.trim() : ''))
    .filter(Boolean);
  if (texts.length === 0) return null;
  const { t } = i18n;
  const paper = paperFor(imprimante);
  const { line, rule } = paper;
  // Empty texts are gone by now, so the receipts are numbered from 1 without gaps.
  return [
    escPosCommands.reset,
    line(t('services.ticket.merchantReceipts'), 'centerDoubleHeightBold'),
    numero && line(t('services.ticket.ticketPrefix') + numero, 'center'),
    rule('='),
    ...texts.map(
      (text, at) =>
        line(`${t('services.ticket.receiptPrefix')}${at + 1}`, 'bold') + terminalText(text, paper) + rule(),
    ),
    '\n\n\n',
    paper.cut,
  ]
    .filter(Boolean)
    .join('');
}
