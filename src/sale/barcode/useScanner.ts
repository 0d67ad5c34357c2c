import { useEffect, useEffectEvent, useRef } from 'react';
import { useArticleEntry } from '../../cart/entry/useArticleEntry';
import { cartOperation } from '../../cart/operation/cartOperation';
import { BarcodeService } from '../../catalogue/BarcodeService';
import { isOn } from '../../data/settings/isOn';
import { useTranslation } from '../../i18n/useTranslation';
import { paymentDialog } from '../../payment/dialog/paymentDialog';
import { successCard } from '../../payment/dialog/successCard';
import { platform } from '../../platform/platform';
import { topLayer } from '../../ui/layers/topLayer';
import { useToast } from '../../ui/toasts/useToast';
import { useCatalogEditMode } from '../catalogue/edit/useCatalogEditMode';
import { useBarcodeUnknown } from './useBarcodeUnknown';

/** Nothing but the notice of an unknown code may be open. */
const isCovered = () => (topLayer.get()?.dataset.level ?? 'notice') !== 'notice';

/** The next sale is another operator's, who hasn't come yet. */
const isBetweenOperators = () => successCard.isShown() && isOn('auto_logout_after_ticket');

/**
 * Sells what is scanned while `actif`. A code that comes under a dialog, or while the cart is being stored, waits until
 * that has ended. The payment dialog closes for it, or it is refused: later it would join the next guest's cart. Answers
 * with what the notice of an unknown code shows, and the question for a price.
 */
export function useScanner(actif: boolean) {
  const { handleArticleSelect, priceDialog } = useArticleEntry();
  const { active: isEditing } = useCatalogEditMode().state;
  const { alarm, showError, ...notice } = useBarcodeUnknown();
  const { t } = useTranslation();
  const { showWarning } = useToast();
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
    while (waiting.current.length > 0 && !isCovered()) if (!sell(waiting.current.shift()!)) return;
  });

  const receive = useEffectEvent((code: string) => {
    if (isBetweenOperators() || !paymentDialog.leave()) {
      alarm();
      const nom = BarcodeService.findArticleByBarcode(code)?.nom ?? code;
      showWarning(t('cashier.barcode.refused', { nom }));
      return;
    }
    waiting.current.push(code);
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
