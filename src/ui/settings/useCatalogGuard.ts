import { ConfigAuthorityService } from '../../data/ConfigAuthorityService';
import { useCatalogLock } from '../../data/useCatalogLock';
import { useTranslation } from '../../i18n/useTranslation';
import { useToast } from '../toasts/useToast';

/**
 * For pages whose records the back office may manage: it then tells so instead of letting them be changed. What is
 * confirmed in a dialog asks again, since the lock may have come while the dialog was open. Some records are this
 * register's own, and no lock concerns them.
 */
export function useCatalogGuard({ isLocal = false } = {}) {
  const isLocked = useCatalogLock();
  const { showError } = useToast();
  const { t } = useTranslation();
  return {
    isLocked,
    guardWrite<R>(write: () => R): R | undefined {
      if (isLocal || !ConfigAuthorityService.isCatalogLocked()) return write();
      showError(t('settings.catalogLock.actionDisabled'));
      return undefined;
    },
  };
}
