/*
 * Opens the cash drawer from the interface and turns the result into a toast. The telling is a
 * hook of its own that takes the work as a function, so a thrown error and a returned outcome end
 * in the same place and the promise given to the caller doesn't reject because the work failed.
 */
import { useTranslation } from '../i18n/useTranslation';
import { useToast } from '../ui/toasts/useToast';
import { type DrawerOutcome, openDrawer } from './openDrawer';

/** Runs what is asked of the register's own printer, and tells how it went. */
export function useTellOutcome() {
  const { t } = useTranslation();
  const { showError, showSuccess } = useToast();

  return async (
    work: () => Promise<DrawerOutcome>,
    log: string,
    done: string,
    failed: string,
  ): Promise<void> => {
    try {
      const outcome = await work();
      // An outcome other than these three shows nothing.
      if (outcome === 'done') showSuccess(done);
      else if (outcome === 'failed') showError(failed);
      else if (outcome === 'noPrinter') showError(t('topBar.errors.noPrinterConfigured'));
    } catch (error) {
      console.error(log, error);
      showError(failed);
    }
  };
}

export function useOpenDrawer(): () => Promise<void> {
  const { t } = useTranslation();
  const tell = useTellOutcome();
  return () =>
    tell(
      openDrawer,
      'Erreur ouverture tiroir (rail):',
      t('topBar.success.cashDrawerOpened'),
      t('topBar.errors.cashDrawerFailed'),
    );
}
