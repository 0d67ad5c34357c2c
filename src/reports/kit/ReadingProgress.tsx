/*
 * Follows the shared progress and draws a bar once a reading has lasted longer than `LONG` allows;
 * a null percent means that nothing is being read.
 */
import { useTranslation } from '../../i18n/useTranslation';
import { ProgressBar } from '../../ui/ProgressBar';
import { useValeurPartagee } from '../../ui/useValeurPartagee';
import type { Progress } from '../useReading';
import { LONG, useDelayedLoading } from './useDelayedLoading';

/** How far a report is that takes longer than a moment. */
export function ReadingProgress({ progress }: { progress: Progress }) {
  const { t } = useTranslation();
  const percent = useValeurPartagee(progress);
  const isShown = useDelayedLoading(percent !== null, LONG);
  // The bar can outlast the reading by its minimum duration. The percent is null by then, so it
  // stands at 100.
  return isShown ? <ProgressBar percent={percent ?? 100} label={t('reports.common.loading')} /> : null;
}
