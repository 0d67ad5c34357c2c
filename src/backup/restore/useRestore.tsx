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

/** Restores a backup from a screen, and shows how far that is: a large one takes minutes. */
export function useRestore(): Restoring {
  const { t } = useTranslation();
  const [isRestoring, setIsRestoring] = useState(false);
  const [percent, setPercent] = useState(0);

  async function restore(backup: unknown, signal?: AbortSignal): Promise<RestoreResult> {
    setIsRestoring(true);
    setPercent(0);
    try {
      await onceDrawn();
      return await backupRestore.restoreBackupFromData(backup, {
        clearExisting: true,
        signal,
        onProgress: (share) => setPercent(Math.floor(share * 100)),
      });
    } finally {
      setIsRestoring(false);
    }
  }

  const waitingPicture = (
    <Modal visible={isRestoring} level="question">
      <WaitingPicture text={`${t('services.backup.restoring')}\n${percent}%`} />
    </Modal>
  );
  return { restore, isRestoring, waitingPicture };
}
