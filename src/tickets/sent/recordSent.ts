import { RealmService } from '../../data/RealmService';
import { tellOthers } from '../../data/tellOthers';
import { writeSurely } from '../../data/writeSurely';
import { TicketService } from '../TicketService';
import { addSent, readSent, type Sent, sentText } from './sentQuantities';

/**
 * Adds to a stored ticket what slips have announced, over whatever was moved from or to it meanwhile, and tells the
 * other registers.
 */
export async function recordSent(ticketId: string, announced: Sent): Promise<void> {
  const ticket = RealmService.getRealm().find('Ticket', ticketId);
  if (!ticket) {
    console.warn(`Ticket ${ticketId} introuvable: quantités imprimées non enregistrées`);
    return;
  }
  await writeSurely(() => {
    ticket.quantitesImprimees = sentText(addSent(readSent(ticket.quantitesImprimees), announced));
  });
  tellOthers('Quantités imprimées non transmises aux autres caisses:', 'TICKET_UPDATED', () =>
    TicketService._serializeTicketForSync(ticketId),
  );
}
