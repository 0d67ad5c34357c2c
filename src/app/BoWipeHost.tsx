/*
 * Shows an info toast whenever BoWipeService reports an applied wipe, worded differently for a
 * full one. What `on` returns serves as the effect's cleanup. It draws nothing itself.
 */
import { useEffect } from 'react';
import { BoWipeService } from '../cloud/wipes/BoWipeService';
import { useTranslation } from '../i18n/useTranslation';
import { useToast } from '../ui/toasts/useToast';

/** Tells when the back office has had something erased. */
export function BoWipeHost() {
  const { t } = useTranslation();
  const { showInfo } = useToast();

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
