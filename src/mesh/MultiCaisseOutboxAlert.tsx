/*
 * Turns two events of the outbox into error toasts and draws nothing, so it warns only while it is
 * mounted.
 */
import { useEffect } from 'react';
import { useTranslation } from '../i18n/useTranslation';
import { useToast } from '../ui/toasts/useToast';
import { MultiCaisseSyncService } from './MultiCaisseSyncService';

/** Warns when many changes wait for the other registers, or can't be kept for them. */
export function MultiCaisseOutboxAlert() {
  const { t } = useTranslation();
  const { showError } = useToast();
  useEffect(() => {
    const ends = [
      MultiCaisseSyncService.on('outboxOverflow', ({ count }) =>
        showError(t('settings.multiCaisse.outbox.overflow', { count })),
      ),
      MultiCaisseSyncService.on('outboxPersistenceFailure', () =>
        showError(t('settings.multiCaisse.outbox.persistenceFailure')),
      ),
    ];
    // Ends both listeners before the effect runs again; left on, they would show one event several
    // times.
    return () => {
      for (const end of ends) end();
    };
  }, [t, showError]);
  return null;
}
