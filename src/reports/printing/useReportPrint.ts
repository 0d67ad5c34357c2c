import { useState } from 'react';
import { useTranslation } from '../../i18n/useTranslation';
import { useToast } from '../../ui/toasts/useToast';

type Props = {
  /** What the screen shows. */
  readonly data: object | null | undefined;
  readonly print: () => Promise<boolean>;
};

/** Prints what a report screen shows, and says how that went. */
export function useReportPrint({ data, print }: Props) {
  const { t } = useTranslation();
  const { showWarning, showInfo, showSuccess, showError } = useToast();
  const [printing, setPrinting] = useState(false);

  async function handlePrint(): Promise<void> {
    if (!data || Object.keys(data).length === 0) {
      showWarning(t('reports.common.noPrintData'));
      return;
    }
    setPrinting(true);
    showInfo(t('reports.common.printing'));
    try {
      if (await print()) showSuccess(t('reports.common.printSuccess'));
      else showError(t('reports.common.printError'));
    } catch (error) {
      console.error('Erreur impression rapport:', error);
      showError(t('reports.common.printError'));
    } finally {
      setPrinting(false);
    }
  }

  return { printing, handlePrint };
}
