/*
 * Guards the print button of a report: without data it only warns, otherwise it hands `print` to
 * `useTellPrinting` through `run`, whose `isRunning` comes back to the screen as `printing`.
 */
import { useTranslation } from '../../i18n/useTranslation';
import { useToast } from '../../ui/toasts/useToast';
import { useOneAtATime } from '../../ui/useOneAtATime';
import { useTellPrinting } from './useTellPrinting';

type Props = {
  /** What the screen shows. */
  readonly data: object | null | undefined;
  readonly print: () => Promise<boolean>;
};

/** Prints what a report screen shows, and says how that went. */
export function useReportPrint({ data, print }: Props) {
  const { t } = useTranslation();
  const { showWarning } = useToast();
  const tellPrinting = useTellPrinting();
  const { isRunning, run } = useOneAtATime();

  async function handlePrint(): Promise<void> {
    // Null, undefined and `{}` all stop here, before `print` is called. Only the top level is
    // looked at: `{ rows: [] }` has one key and goes on to the printer.
    if (!data || Object.keys(data).length === 0) {
      showWarning(t('reports.common.noPrintData'));
      return;
    }
    await run(() => tellPrinting(print, 'reports.common.printError'));
  }

  return { printing: isRunning, handlePrint };
}
