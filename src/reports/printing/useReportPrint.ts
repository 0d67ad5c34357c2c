import { answerOr } from '../../data/answerOr';
import { useTranslation } from '../../i18n/useTranslation';
import { useToast } from '../../ui/toasts/useToast';
import { useOneAtATime } from '../../ui/useOneAtATime';

type Props = {
  /** What the screen shows. */
  readonly data: object | null | undefined;
  readonly print: () => Promise<boolean>;
};

/** Prints what a report screen shows, and says how that went. */
export function useReportPrint({ data, print }: Props) {
  const { t } = useTranslation();
  const { showWarning, showInfo, showSuccess, showError } = useToast();
  const { isRunning, run } = useOneAtATime();

  async function handlePrint(): Promise<void> {
    if (!data || Object.keys(data).length === 0) {
      showWarning(t('reports.common.noPrintData'));
      return;
    }
    await run(async () => {
      showInfo(t('reports.common.printing'));
      if (await answerOr(false, 'Erreur impression rapport:', print))
        showSuccess(t('reports.common.printSuccess'));
      else showError(t('reports.common.printError'));
    });
  }

  return { printing: isRunning, handlePrint };
}
