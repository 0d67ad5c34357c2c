import { useCallback } from 'react';
import { useTranslation } from '../../i18n/useTranslation';
import { useToast } from '../../ui/toasts/useToast';
import { hasUnstoredMoney } from '../paiements/hasUnstoredMoney';
import { abandonnerPanier } from './abandonnerPanier';

/** Empties the cart as the operator wants, or says why it stays: nobody else would know of the money in it. */
export function useEmptyCart(): () => boolean {
  const { t } = useTranslation();
  const { showError } = useToast();
  return useCallback(() => {
    if (hasUnstoredMoney()) {
      showError(t('ticket.toast.cartHasMoney'));
      return false;
    }
    abandonnerPanier();
    return true;
  }, [showError, t]);
}
