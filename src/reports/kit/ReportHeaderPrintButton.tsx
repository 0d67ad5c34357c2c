import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';

type Props = { onPress: () => void; loading?: boolean; disabled?: boolean };

export function ReportHeaderPrintButton({ onPress, loading = false, disabled = false }: Props) {
  const { t } = useTranslation();
  return (
    <Button
      variant="success"
      icon="print-outline"
      title={t(loading ? 'reports.common.printInProgress' : 'reports.common.print')}
      aria-label={t(loading ? 'reports.common.printing' : 'reports.common.print')}
      disabled={loading || disabled}
      onPress={onPress}
    />
  );
}
