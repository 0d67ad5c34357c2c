/*
 * Turns two events, a failed automatic backup and a missing cloud password, into error toasts. It
 * draws nothing itself and has to stay mounted for as long as the messages should appear.
 */
import { useEffect } from 'react';
import { useTranslation } from '../i18n/useTranslation';
import { UNTIL_READ } from '../ui/toasts/UNTIL_READ';
import { useToast } from '../ui/toasts/useToast';
import { AutoBackupService } from './AutoBackupService';
import { cloudAccessEvents } from './cloud/cloudAccess';

/** Tells whoever works that the register no longer backs itself up. */
export function AutoBackupToasts() {
  const { t } = useTranslation();
  const { showError } = useToast();
  useEffect(() => {
    const tell = (text: string) => showError(text, '', UNTIL_READ);
    const ends = [
      AutoBackupService.on('failed', ({ error }) => tell(t('services.autoBackup.failed', { error }))),
      cloudAccessEvents.on('passwordMissing', () => tell(t('services.autoBackup.noPassword'))),
    ];
    // Without this a change of t would leave the old listeners on, and each failure would show
    // twice.
    return () => {
      for (const end of ends) end();
    };
  }, [showError, t]);
  return null;
}
