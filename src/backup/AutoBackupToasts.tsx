import { useEffect } from 'react';
import { useTranslation } from '../i18n/useTranslation';
import { useToast } from '../ui/toasts/useToast';
import { AutoBackupService } from './AutoBackupService';

const UNTIL_READ = { duration: 'persistent', survivesLogout: true } as const;

/** Tells whoever works that the register no longer backs itself up. */
export function AutoBackupToasts() {
  const { t } = useTranslation();
  const { showError } = useToast();
  useEffect(
    () =>
      AutoBackupService.on('failed', ({ error }) =>
        showError(t('services.autoBackup.failed', { error }), '', UNTIL_READ),
      ),
    [showError, t],
  );
  return null;
}
