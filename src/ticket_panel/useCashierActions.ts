import { useCallback } from 'react';
import { useTranslation } from '../i18n/useTranslation';
import { ImprimanteService } from '../printing/ImprimanteService';
import { PrintRelayService } from '../printing/PrintRelayService';
import { useToast } from '../ui/toasts/useToast';

/** What a cashier does with one tap. Each action says itself how it went. */
export function useCashierActions() {
  const { t } = useTranslation();
  const { showError, showSuccess } = useToast();

  const openDrawer = useCallback(async (): Promise<void> => {
    try {
      const imprimante = ImprimanteService.getImprimanteCaisse();
      if (!imprimante) showError(t('topBar.errors.noPrinterConfigured'));
      else if (await PrintRelayService.openDrawer(imprimante))
        showSuccess(t('topBar.success.cashDrawerOpened'));
      else showError(t('topBar.errors.cashDrawerFailed'));
    } catch (error) {
      console.error('Erreur ouverture tiroir (rail):', error);
      showError(t('topBar.errors.cashDrawerFailed'));
    }
  }, [t, showError, showSuccess]);

  return { openDrawer };
}
