import { cartOperation } from '../../cart/operation/cartOperation';
import { ticketStore } from '../../cart/ticketStore';
import { i18n } from '../../i18n/i18n';
import { TextError } from '../../i18n/TextError';
import { onceAtATime } from '../../platform/onceAtATime';
import { ProductionPrintService } from '../../printing/ProductionPrintService';
import { slipsUnderWay } from '../../tickets/sent/slipsUnderWay';
import { enregistrerPanier } from '../operation/enregistrerPanier';

type Options = Parameters<typeof enregistrerPanier>[0] & {
  readonly niveau: number;
  /** The cart is empty; the kitchen may not have its call yet. */
  readonly onSaved: () => void;
};

/** Answers whether the call has come out: else it waits for its printer. */
async function callKitchen(ticketId: string, niveau: number): Promise<boolean> {
  // The order's own slips announce what is called.
  await slipsUnderWay.ended(ticketId);
  return ProductionPrintService.printSuiteCall(ticketId, niveau);
}

/**
 * Stores the open table's order and asks the kitchen for one of its courses. The next sale needn't wait for the
 * kitchen's printer; the same course can't be called again meanwhile.
 */
export async function callCourse({ niveau, onSaved, ...saving }: Options): Promise<void> {
  const { currentPendingTicketId: id } = ticketStore.getSnapshot();
  if (!id) return;
  await onceAtATime(`suite ${niveau} ${id}`, async () => {
    if (!(await cartOperation.run(() => enregistrerPanier(saving)))) return;
    const call = callKitchen(id, niveau);
    // Whoever moves or splits the order waits until it is known what was called.
    slipsUnderWay.add(id, call);
    onSaved();
    try {
      if (await call) saving.toast.showSuccess(i18n.t('ticket.components.suites.suiteCalled', { niveau }));
    } catch (error) {
      // Of a call that is lost, the operator has read by now: it can be made again.
      if (error instanceof TextError) saving.toast.showError(error.message);
    }
  });
}
