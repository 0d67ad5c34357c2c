import { ticketStore } from '../../cart/ticketStore';
import { onceAtATime } from '../../platform/onceAtATime';
import { ImprimanteService } from '../../printing/ImprimanteService';
import type { DrawerOutcome } from '../../printing/openDrawer';
import { TicketPrintService } from '../../printing/TicketPrintService';
import { noteProvisoire } from './noteProvisoire';

/** The bill of the open cart, at the register's own printer. An error reaches the caller. */
export const printNote = () =>
  onceAtATime('note', async (): Promise<DrawerOutcome> => {
    if (!ImprimanteService.getImprimanteCaisse()) return 'noPrinter';
    const cart = ticketStore.getSnapshot();
    if (!cart.hasItems) return undefined;
    return (await TicketPrintService.printProvisionalNote(noteProvisoire(cart))) ? 'done' : 'failed';
  });
