import { useTranslation } from '../i18n/useTranslation';
import { PermissionGuard } from '../operators/guards/PermissionGuard';
import { useCurrentOperator } from '../operators/useCurrentOperator';
import { NotYet } from '../ui/NotYet';

/** Will list the closed tickets, with the chosen one beside them. */
export function JournalScreen() {
  const { t } = useTranslation();
  const userId = useCurrentOperator()?.id;
  return (
    <PermissionGuard requiredPermission="RAPPORTS_VOIR" userId={userId}>
      <NotYet icon="receipt-outline" text={t('notYet.tickets')} />
    </PermissionGuard>
  );
}
