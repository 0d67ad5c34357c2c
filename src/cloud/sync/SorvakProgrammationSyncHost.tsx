import { useEffect, useState } from 'react';
import { platform } from '../../platform/platform';
import { Modal } from '../../ui/Modal';
import { SorvakProgrammationSyncController } from './SorvakProgrammationSyncController';
import { type ShownSync, SorvakProgrammationSyncScreen } from './SorvakProgrammationSyncScreen';
import { successText } from './successText';
import { syncWindow } from './syncWindow';

/** The first screens come before what the back office may have asked for. */
const AFTER_START = 2000;
const AFTER_RETURN = 600;

/** Covers the register, the sale too, while a sync runs, and until its outcome was read. */
export function SorvakProgrammationSyncHost() {
  const [shown, setShown] = useState<ShownSync | null>(null);

  useEffect(
    () =>
      syncWindow.register(async (run, introNote) => {
        const start: ShownSync = { introNote, phase: 'auth', percent: 0 };
        const end = (outcome: ShownSync['outcome']) => setShown({ ...start, percent: 100, outcome });
        try {
          const result = await run((phase, progress) =>
            setShown((before) => {
              const running = before && !before.outcome ? before : start;
              // After a broken sync the catalogue is fetched twice: the bar doesn't go back.
              return { ...running, phase, percent: Math.max(running.percent, Math.round(progress * 100)) };
            }),
          );
          end({ success: successText(result) });
        } catch (error) {
          console.warn('[SorvakProgrammationSyncHost]', error);
          end({ error });
        }
      }),
    [],
  );

  useEffect(() => {
    const check = () => void SorvakProgrammationSyncController.requestPendingResyncIfQueued();
    const first = setTimeout(check, AFTER_START);
    let next: ReturnType<typeof setTimeout> | undefined;
    const stop = platform.foreground.onChange((isActive) => {
      if (!isActive) return;
      clearTimeout(next);
      next = setTimeout(check, AFTER_RETURN);
    });
    return () => {
      stop();
      clearTimeout(first);
      clearTimeout(next);
    };
  }, []);

  const close = () => setShown(null);
  return (
    <Modal visible={shown !== null} level="confirmation" onRequestClose={shown?.outcome ? close : undefined}>
      {shown ? <SorvakProgrammationSyncScreen sync={shown} onClose={close} /> : null}
    </Modal>
  );
}
