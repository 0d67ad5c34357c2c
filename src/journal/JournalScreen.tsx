import { useTranslation } from '../i18n/useTranslation';
import { AuthService } from '../operators/AuthService';
import { PermissionGuard } from '../operators/guards/PermissionGuard';
import { NotYet } from '../ui/NotYet';

/** Will list the closed tickets, with the chosen one beside them. */
export function JournalScreen() {
  const { t } = useTranslation();
  return (
    <PermissionGuard requiredPermission="RAPPORTS_VOIR" userId={AuthService.getCurrentUser()?.id}>
      <NotYet icon="receipt-outline" text={t('notYet.tickets')} />
    </PermissionGuard>
  );
}
