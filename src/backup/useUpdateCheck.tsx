/*
 * Asks the update service on demand and turns its answer into one of three outcomes: a dialog for
 * a found update, an error message, or word that the version is current. A found update is kept in
 * state, and the dialog is drawn from it, so the calling screen has to render `updateDialog`; the
 * two messages go through the caller's `showMessage`.
 */
import { type ReactNode, useState } from 'react';
import { useTranslation } from '../i18n/useTranslation';
import { platform } from '../platform/platform';
import type { Messages } from '../ui/useMessageDialog';
import { useOneAtATime } from '../ui/useOneAtATime';
import { UpdateModal } from './UpdateModal';
import { type UpdateInfo, UpdateService } from './UpdateService';

type UpdateCheck = { isChecking: boolean; check: () => void; updateDialog: ReactNode };

/** Looks for a newer version when somebody asks, and says how that ended. */
export function useUpdateCheck({ showMessage }: Pick<Messages, 'showMessage'>): UpdateCheck {
  const { t } = useTranslation();
  const { isRunning, run } = useOneAtATime();
  const [found, setFound] = useState<UpdateInfo | null>(null);
  const tell = (title: string, message: string, icon: string) =>
    showMessage({ title, message, icon, confirmText: t('common.ok'), showCancel: false });

  const check = () =>
    void run(async () => {
      const update = await UpdateService.checkForUpdate();
      // Tested before the error, so an answer that carries both still opens the dialog.
      if (update.available) setFound(update);
      else if (update.error)
        tell(
          t('common.error'),
          // Trying again later would change nothing.
          t(
            platform.settings.appStoreAddress
              ? 'settings.system.updateError'
              : 'updateModal.errors.noAddress',
          ),
          'information-circle-outline',
        );
      else
        tell(
          t('settings.system.upToDate.title'),
          t('settings.system.upToDate.message', { version: UpdateService.getCurrentVersion() }),
          'checkmark-circle-outline',
        );
    });

  // Null until an update is found; closing clears it again, so the next find mounts a new dialog.
  const updateDialog = found && <UpdateModal visible updateInfo={found} onClose={() => setFound(null)} />;
  return { isChecking: isRunning, check, updateDialog };
}
