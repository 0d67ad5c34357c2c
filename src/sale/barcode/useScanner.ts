import { useEffect, useEffectEvent, useRef } from 'react';
import { useArticleEntry } from '../../cart/entry/useArticleEntry';
import { cartOperation } from '../../cart/operation/cartOperation';
import type { TicketState } from '../../cart/TicketState';
import { ticketStore } from '../../cart/ticketStore';
import { drawerCount } from '../../cart/whenAtRest';
import { BarcodeService } from '../../catalogue/BarcodeService';
import { paymentDialog } from '../../payment/dialog/paymentDialog';
import { platform } from '../../platform/platform';
import { topLayer } from '../../ui/layers/topLayer';
import { useCatalogEditMode } from '../catalogue/edit/useCatalogEditMode';
import { useBarcodeUnknown } from './useBarcodeUnknown';
import { useRefusal } from './useRefusal';

/** What was scanned for these guests is for nobody else. */
function isStillOpen({ cartId, currentPendingTicketId: order }: TicketState): boolean {
  const now = ticketStore.getSnapshot();
  if (order !== now.currentPendingTicketId) return false;
  return order !== null || cartId === null || cartId === now.cartId;
}

type Scan = { readonly code: string; readonly cart: TicketState };

/**
 * Sells what is scanned while `actif`. A code that comes under a dialog, or while the cart is being stored, waits until
 * that has ended, and is refused if the cart has ended with it. The payment dialog closes for it, or it is refused at
 * once. `isLeaving` says that the next sale is another operator's; nothing is sold either while the drawer is being
 * counted. Answers with what the notice of an unknown code shows, and the question for a price.
 */
export function useScanner(actif: boolean, isLeaving: boolean) {
  const { handleArticleSelect, priceDialog } = useArticleEntry();
  const { active: isEditing } = useCatalogEditMode().state;
  const { alarm, showError, ...notice } = useBarcodeUnknown();
  const refuse = useRefusal(alarm);
  const waiting = useRef<Scan[]>([]);

  /** False while something is asked about the article: the next code waits for that. */
  function sell({ code, cart }: Scan): boolean {
    if (!isStillOpen(cart)) {
      refuse(code, 'onNoTicket');
      return true;
    }
    const article = BarcodeService.findArticleByBarcode(code);
    if (!article) {
      showError(code);
      return true;
    }
    return handleArticleSelect([article]);
  }

  const sellWaiting = useEffectEvent(() => {
    if (isEditing) waiting.current = [];
    while (waiting.current.length > 0 && !topLayer.get()) if (!sell(waiting.current.shift()!)) return;
  });

  const receive = useEffectEvent((code: string) => {
    if (isLeaving || drawerCount.get()) return refuse(code, 'onNoTicket');
    if (!paymentDialog.leave()) return refuse(code, 'notWhilePaying');
    waiting.current.push({ code, cart: ticketStore.getSnapshot() });
    cartOperation.whenFree(sellWaiting);
  });

  useEffect(() => (actif ? platform.keys.onCode((code) => receive(code)) : undefined), [actif]);
  useEffect(
    // One dialog often opens the next: only what stays free is free.
    () => topLayer.subscribe(() => queueMicrotask(() => cartOperation.whenFree(() => sellWaiting()))),
    [],
  );
  return { notice, priceDialog };
}
