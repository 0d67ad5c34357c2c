import { type ReactNode, useState } from 'react';
import { useTranslation } from '../../i18n/useTranslation';
import { WaitingPicture } from '../../ui/brand/WaitingPicture';
import { Modal } from '../../ui/Modal';
import { onceDrawn } from '../../ui/onceDrawn';
import { backupRestore, type RestoreResult } from './backupRestore';

type Restoring = {
  /** Replaces everything by the backup: a whole document, or the file that holds one. */
  readonly restore: (backup: unknown, signal?: AbortSignal) => Promise<RestoreResult>;
  readonly isRestoring: boolean;
  /** To be drawn somewhere in the screen. */
  readonly waitingPicture: ReactNode;
};

/** Restores a backup from a screen. The page stands still meanwhile, so its waiting picture is drawn first. */
export function useRestore(): Restoring {
  const { t } = useTranslation();
  const [isRestoring, setIsRestoring] = useState(false);

  async function restore(backup: unknown, signal?: AbortSignal): Promise<RestoreResult> {
    setIsRestoring(true);
    try {
      await onceDrawn();
      return await backupRestore.restoreBackupFromData(backup, { clearExisting: true, signal });
    } finally {
      setIsRestoring(false);
    }
  }

  const waitingPicture = (
    <Modal visible={isRestoring} level="question">
      <WaitingPicture text={t('services.backup.restoring')} />
    </Modal>
  );
  return { restore, isRestoring, waitingPicture };
}
