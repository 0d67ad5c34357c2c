import { useCatalogLock } from '../../data/useCatalogLock';
import { useTranslation } from '../../i18n/useTranslation';
import { useToast } from '../toasts/useToast';

/** For pages whose records the back office may manage: it then tells so instead of letting them be changed. */
export function useCatalogGuard() {
  const isLocked = useCatalogLock();
  const { showError } = useToast();
  const { t } = useTranslation();
  return {
    isLocked,
    guardWrite(write: () => void): void {
      if (isLocked) showError(t('settings.catalogLock.actionDisabled'));
      else write();
    },
  };
}
