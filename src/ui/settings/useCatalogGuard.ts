import { useContext } from 'react';
import { ConfigAuthorityService } from '../../data/ConfigAuthorityService';
import { useCatalogLock } from '../../data/useCatalogLock';
import { useTranslation } from '../../i18n/useTranslation';
import { type Act, ChangeRightContext } from '../ChangeRightContext';
import { useToast } from '../toasts/useToast';

/**
 * For pages whose records the back office may manage: it then tells so instead of letting them be changed. What is
 * confirmed in a dialog asks again, since the lock may have come while the dialog was open. Some records are this
 * register's own, and no lock concerns them.
 *
 * What opens a form says what the form is for: it stays closed to those who may only see the page.
 */
export function useCatalogGuard({ isLocal = false } = {}) {
  const isLocked = useCatalogLock();
  const mayChange = useContext(ChangeRightContext);
  const { showError } = useToast();
  const { t } = useTranslation();
  return {
    isLocked,
    guardWrite<R>(write: () => R, act?: Act): R | undefined {
      const isManaged = !isLocal && ConfigAuthorityService.isCatalogLocked();
      if (!isManaged && (act === undefined || mayChange(act))) return write();
      showError(t(isManaged ? 'settings.catalogLock.actionDisabled' : 'access.refused.message'));
      return undefined;
    },
  };
}
