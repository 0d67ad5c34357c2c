import { useEffect } from 'react';
import { useTranslation } from '../i18n/useTranslation';
import { useToast } from '../ui/toasts/useToast';
import { abandonedPrintText } from './abandonedPrintText';
import { MultiCaisseSyncService } from './MultiCaisseSyncService';
import { registerNames } from './registerNames';

/** Tells when another register prints for this one later, or not at all. */
export function PrintRelayToasts() {
  const { t } = useTranslation();
  const { showError, showInfo, showWarning } = useToast();
  useEffect(
    () =>
      MultiCaisseSyncService.on('printResult', (result) => {
        if (result.success) return;
        if (result.queued)
          showInfo(
            t('settings.multiCaisse.printRelay.queuedOffline', {
              device: registerNames.nameOf(result.targetDeviceId || '?'),
            }),
          );
        else if (result.expired)
          showWarning(
            abandonedPrintText(result.kind === 'production' ? 'production' : 'other', result.contexte ?? {}),
            undefined,
            { duration: 'persistent', survivesLogout: true },
          );
        else showError(t('settings.multiCaisse.printRelay.failed'));
      }),
    [t, showError, showInfo, showWarning],
  );
  return null;
}
