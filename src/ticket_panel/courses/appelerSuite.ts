import { SuiteService } from '../../cart/courses/SuiteService';
import { cartOperation } from '../../cart/operation/cartOperation';
import { ticketStore } from '../../cart/ticketStore';
import { errorText } from '../../data/errorText';
import { RealmService } from '../../data/RealmService';
import { i18n } from '../../i18n/i18n';
import { onceAtATime } from '../../platform/onceAtATime';
import { ProductionPrintService } from '../../printing/ProductionPrintService';
import { orderIdOf } from '../../tickets/copies/memory';
import { tellOrder } from '../../tickets/copies/tellOrder';
import { slipsUnderWay } from '../../tickets/sent/slipsUnderWay';
import { enregistrerPanier } from '../operation/enregistrerPanier';

type Options = Parameters<typeof enregistrerPanier>[0] & {
  readonly niveau: number;
  /** The cart is empty; the kitchen may not have its call yet. */
  readonly onSaved: () => void;
};

/** Answers whether the call has come out: else it waits for its printer, or the operator was told that it is lost. */
async function callKitchen(ticketId: string, niveau: number): Promise<boolean> {
  // The order's own slips announce what is called.
  await slipsUnderWay.ended(ticketId);
  let isOut: boolean;
  try {
    isOut = await ProductionPrintService.printSuiteCall(ticketId, niveau);
  } catch {
    return false;
  }
  if (!(await SuiteService.recordSuiteAppelee(ticketId, niveau)))
    throw new Error(`Suite ${niveau} appelée, mais pas enregistrée`);
  // Whoever opens the table at another register doesn't call it again.
  tellOrder(orderIdOf(RealmService.getReadable(), ticketId));
  return isOut;
}

/**
 * Stores the open table's order and asks the kitchen for one of its courses. The next sale needn't wait for the
 * kitchen's printer; the same course can't be called again meanwhile.
 */
export async function appelerSuite({ niveau, onSaved, ...saving }: Options): Promise<void> {
  const { currentPendingTicketId: id, tableNumber } = ticketStore.getSnapshot();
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
      console.error("Erreur lors de l'appel de suite:", error);
      const unstored = i18n.t('printing.callNotStored', { table: tableNumber ?? '?', niveau });
      saving.toast.showError(errorText(error, unstored));
    }
  });
}
