/*
 * Turns the outcome of a print that was handed to another register into a toast. One effect
 * subscribes to `printResult` and returns what `on` gives back as its clean-up; the component
 * draws nothing itself.
 */
import { useEffect } from 'react';
import { useTranslation } from '../i18n/useTranslation';
import { UNTIL_READ } from '../ui/toasts/UNTIL_READ';
import { useToast } from '../ui/toasts/useToast';
import { abandonedPrintText } from './abandonedPrintText';
import { MultiCaisseSyncService } from './MultiCaisseSyncService';
import { registerNames } from './registerNames';

/** Tells when another register prints for this one later, or not at all. `PrintToasts` names the slips that are lost. */
export function PrintRelayToasts() {
  const { t } = useTranslation();
  const { showError, showInfo, showWarning } = useToast();
  useEffect(
    () =>
      MultiCaisseSyncService.on('printResult', (result) => {
        // The order of the checks counts: queued and expired results carry `success: false` too,
        // so whatever is left for the last branch is a plain failure.
        if (result.success || (result.expired && result.kind === 'production')) return;
        if (result.queued)
          showInfo(
            t('settings.multiCaisse.printRelay.queuedOffline', {
              device: registerNames.nameOf(result.targetDeviceId || '?'),
            }),
          );
        else if (result.expired)
          showWarning(abandonedPrintText('other', result.contexte ?? {}), undefined, UNTIL_READ);
        else showError(t('settings.multiCaisse.printRelay.failed'));
      }),
    [t, showError, showInfo, showWarning],
  );
  return null;
}
