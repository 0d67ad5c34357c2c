import { ticketStore } from '../../cart/ticketStore';
import { ImprimanteService } from '../../printing/ImprimanteService';
import { PrintRelayService } from '../../printing/PrintRelayService';
import { TicketPrintService } from '../../printing/TicketPrintService';
import { noteProvisoire } from './noteProvisoire';
import { onceAtATime } from './onceAtATime';

export type Outcome = 'done' | 'failed' | 'noPrinter' | undefined;

/**
 * What the cashier asks of the register's own printer. The answer is undefined when there was nothing to do; an error
 * reaches the caller.
 */
export const atTheRegister = {
  openDrawer: () =>
    onceAtATime('drawer', async (): Promise<Outcome> => {
      const imprimante = ImprimanteService.getImprimanteCaisse();
      if (!imprimante) return 'noPrinter';
      return (await PrintRelayService.openDrawer(imprimante)) ? 'done' : 'failed';
    }),

  /** The bill of the open cart. */
  printNote: () =>
    onceAtATime('note', async (): Promise<Outcome> => {
      if (!ImprimanteService.getImprimanteCaisse()) return 'noPrinter';
      const cart = ticketStore.getSnapshot();
      if (!cart.hasItems) return undefined;
      return (await TicketPrintService.printProvisionalNote(noteProvisoire(cart))) ? 'done' : 'failed';
    }),
};
