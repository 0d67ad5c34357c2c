/*
 * Writes the top of a receipt: the operator's own layout where there is one, otherwise the name,
 * address and contact details from the configuration. The bill uses `businessLines` directly and
 * so shows the configured name and address even when a layout exists.
 */
import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import type { Paper } from '../paperFor';
import { getTicketHeaderLayout } from './getTicketHeaderLayout';
import { renderTicketHeaderLineEscPos } from './renderTicketHeaderLineEscPos';

/** The name of the business and its address. */
export function businessLines({ line }: Paper): string {
  const { nom_entreprise, adresse_entreprise } = ConfigurationManagerService.getHeaderConfigurations();
  const address = adresse_entreprise.split('\n').map((part) => part.trim());
  return (
    line(nom_entreprise || 'EN-TETE', 'centerDoubleHeightBold') +
    address
      .filter(Boolean)
      .map((part) => line(part, 'center'))
      .join('')
  );
}

/** The business and how to reach it. */
export function usualHeader(paper: Paper): string {
  const { telephone_entreprise, email_entreprise, numero_tva } =
    ConfigurationManagerService.getHeaderConfigurations();
  // A detail that isn't filled in stays empty without its prefix, so that no row with a bare "Tél:
  // " is printed.
  const contact = [
    telephone_entreprise && `Tél: ${telephone_entreprise}`,
    email_entreprise,
    numero_tva && `TVA: ${numero_tva}`,
  ];
  return (
    businessLines(paper) +
    contact
      .filter(Boolean)
      .map((part) => paper.line(part, 'center'))
      .join('')
  );
}

/** What every receipt begins with. */
export function ticketHeader(paper: Paper): string {
  const own = getTicketHeaderLayout();
  if (!own) return usualHeader(paper);
  // The layout replaces the usual header entirely: a VAT number is printed only if the operator
  // wrote it there. Lines that come back empty are dropped before the line feeds are added, or
  // they would leave gaps.
  return own
    .map((part) => renderTicketHeaderLineEscPos(part, paper.width))
    .filter(Boolean)
    .map((part) => `${part}\n`)
    .join('');
}
