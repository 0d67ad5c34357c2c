import { BarcodeService } from '../../catalogue/BarcodeService';
import { useTranslation } from '../../i18n/useTranslation';
import { useToast } from '../../ui/toasts/useToast';

/** Tells aloud that what was scanned isn't sold: its article would leave unpaid. */
export function useRefusal(alarm: () => void) {
  const { t } = useTranslation();
  const { showWarning } = useToast();
  return (code: string, text: 'notWhilePaying' | 'onNoTicket'): void => {
    alarm();
    const nom = BarcodeService.findArticleByBarcode(code)?.nom ?? code;
    showWarning(t(`cashier.barcode.${text}`, { nom }), '', { survivesLogout: true });
  };
}
