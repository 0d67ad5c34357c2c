import { useEffect } from 'react';
import { useTicketSelector } from '../cart/useTicketSelector';
import { BoWipeService } from '../cloud/BoWipeService';
import { useTranslation } from '../i18n/useTranslation';
import { useToast } from '../ui/toasts/useToast';

/** Holds the back office's wipes off while something is being sold, and tells when one was applied. */
export function BoWipeHost() {
  const { t } = useTranslation();
  const { showInfo } = useToast();
  const hasItems = useTicketSelector((cart) => cart.hasItems);

  useEffect(() => BoWipeService.setCartBusy(hasItems), [hasItems]);
  useEffect(
    () =>
      BoWipeService.on('applied', ({ full }) =>
        showInfo(t(full ? 'settings.system.boWipe.fullApplied' : 'settings.system.boWipe.salesApplied'), '', {
          survivesLogout: true,
        }),
      ),
    [showInfo, t],
  );
  return null;
}
