/*
 * Wraps a print job in toasts: one that stays while the job runs, then one for success or for the
 * failure text the caller chose.
 */
import { answerOr } from '../../data/answerOr';
import { useTranslation } from '../../i18n/useTranslation';
import { whyNotPrinted } from '../../printing/whyNotPrinted';
import { useToast } from '../../ui/toasts/useToast';

type Failure = 'reports.common.printError' | 'reports.closingReports.printError';

/** Prints a report: says so until the answer is there, and then how it went. */
export function useTellPrinting() {
  const { t } = useTranslation();
  const { showInfo, showSuccess, showError, removeToast } = useToast();
  return async (print: () => Promise<boolean>, failure: Failure): Promise<void> => {
    // A persistent toast doesn't go by itself, so its handle is kept for `removeToast`, which has
    // to run before the outcome is told.
    const printing = showInfo(t('reports.common.printing'), '', { duration: 'persistent' });
    // `false` stands in for the answer of a job that fails, so it ends in the same error toast as
    // a job that answers `false`.
    const isPrinted = await answerOr(false, 'Erreur impression rapport:', print);
    removeToast(printing);
    if (isPrinted) showSuccess(t('reports.common.printSuccess'));
    else showError(whyNotPrinted(t(failure)));
  };
}
