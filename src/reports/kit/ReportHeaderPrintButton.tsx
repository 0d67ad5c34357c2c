/*
 * A print button that is smaller in a narrow window and says when printing is under way.
 */
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { useWindow } from '../../ui/useWindow';

type Props = { onPress: () => void; loading?: boolean; disabled?: boolean };

export function ReportHeaderPrintButton({ onPress, loading = false, disabled = false }: Props) {
  const { t } = useTranslation();
  const { isWide } = useWindow();
  // Loading disables it as well, so a second press can't start another print meanwhile. The spoken
  // label has its own wording for that state.
  return (
    <Button
      variant="success"
      size={isWide ? 'md' : 'sm'}
      icon="print-outline"
      title={t(loading ? 'reports.common.printInProgress' : 'reports.common.print')}
      aria-label={t(loading ? 'reports.common.printing' : 'reports.common.print')}
      disabled={loading || disabled}
      onPress={onPress}
    />
  );
}
