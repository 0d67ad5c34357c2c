/*
 * Shows a placeholder with a translated text; it reads no sales yet.
 */
import { useTranslation } from '../i18n/useTranslation';
import { NotYet } from '../ui/NotYet';

/** Will hold the reports. */
export function ReportsScreen() {
  const { t } = useTranslation();
  return <NotYet icon="bar-chart-outline" text={t('notYet.reports')} />;
}
