import { useCallback } from 'react';
import { useTranslation } from '../../i18n/useTranslation';
import { useToast } from '../../ui/toasts/useToast';
import { whyNotEmpty } from '../paiements/hasUnstoredMoney';

/** Whether the operator may empty the cart; if not, it says why: nobody else would know of the money in it. */
export function useMayEmptyCart(): () => boolean {
  const { t } = useTranslation();
  const { showError } = useToast();
  return useCallback(() => {
    const why = whyNotEmpty();
    if (!why) return true;
    showError(t(why));
    return false;
  }, [showError, t]);
}
