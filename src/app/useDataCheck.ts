import { useEffect } from 'react';
import { useTranslation } from '../i18n/useTranslation';
import { platform } from '../platform/platform';
import { UNTIL_READ } from '../ui/toasts/UNTIL_READ';
import { useToast } from '../ui/toasts/useToast';

/** Once the register is there, has its whole database looked through: damage to old sales shows in no other way. */
export function useDataCheck(isStarted: boolean): void {
  const { t } = useTranslation();
  const { showError } = useToast();
  useEffect(() => {
    if (!isStarted) return;
    platform.database.isWhole().then(
      (isWhole) => {
        if (isWhole) return;
        showError(t('device.partlyDamaged'), '', UNTIL_READ);
      },
      (error) => console.error('[data] The database could not be checked:', error),
    );
  }, [isStarted, showError, t]);
}
