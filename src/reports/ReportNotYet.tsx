/*
 * Shows a placeholder with a chart icon and a translated text.
 */
import { useTranslation } from '../i18n/useTranslation';
import { NotYet } from '../ui/NotYet';

export function ReportNotYet() {
  const { t } = useTranslation();
  return <NotYet icon="bar-chart-outline" text={t('notYet.reports')} />;
}
