import { useEffect } from 'react';
import { useTranslation } from '../i18n/useTranslation';
import { useToast } from '../ui/toasts/useToast';
import { AutoBackupService } from './AutoBackupService';
import { cloudEvents } from './cloud/cloudAccess';

const UNTIL_READ = { duration: 'persistent', survivesLogout: true } as const;

/** Tells whoever works that the register no longer backs itself up. */
export function AutoBackupToasts() {
  const { t } = useTranslation();
  const { showError } = useToast();
  useEffect(() => {
    const tell = (error: string) => showError(t('services.autoBackup.failed', { error }), '', UNTIL_READ);
    const ends = [
      AutoBackupService.on('failed', ({ error }) => tell(error)),
      cloudEvents.on('passwordMissing', () =>
        tell(t('modals.backupConfig.errors.passwordRequiredBeforeSync')),
      ),
    ];
    return () => {
      for (const end of ends) end();
    };
  }, [showError, t]);
  return null;
}
