import { useEffect, useEffectEvent, useRef } from 'react';
import { useArticleEntry } from '../../cart/entry/useArticleEntry';
import { cartOperation } from '../../cart/operation/cartOperation';
import { BarcodeService } from '../../catalogue/BarcodeService';
import { platform } from '../../platform/platform';
import { topLayer } from '../../ui/layers/topLayer';
import { useCatalogEditMode } from '../catalogue/edit/useCatalogEditMode';
import { useBarcodeUnknown } from './useBarcodeUnknown';

/**
 * Sells what is scanned while `actif`. A code that comes under a dialog, or while the cart is being stored or paid,
 * waits until that has ended. Answers with what the notice of an unknown code shows, and the question for a price.
 */
export function useScanner(actif: boolean) {
  const { handleArticleSelect, priceDialog } = useArticleEntry();
  const { active: isEditing } = useCatalogEditMode().state;
  const { showError, ...notice } = useBarcodeUnknown();
  const waiting = useRef<string[]>([]);

  /** False while something is asked about the article: the next code waits for that. */
  function sell(code: string): boolean {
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
    waiting.current.push(code);
    // The next scan has answered the notice of the last one.
    notice.hide();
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
