import { useEffect, useState } from 'react';
import { platform } from '../../platform/platform';
import { Modal } from '../../ui/Modal';
import { SorvakProgrammationSyncController } from './SorvakProgrammationSyncController';
import { type ShownSync, SorvakProgrammationSyncScreen } from './SorvakProgrammationSyncScreen';
import { successText } from './successText';
import { type RunSync, syncWindow } from './syncWindow';

/** The first screens come before what the back office may have asked for. */
const AFTER_START = 2000;
const AFTER_RETURN = 600;
/** Sales that are out sooner would take the button away from under a finger. */
const WORTH_LEAVING = 1500;

/** Covers the register, the sale too, while the catalogue is exchanged, and until somebody closes it. */
export function SorvakProgrammationSyncHost() {
  const [shown, setShown] = useState<(ShownSync & { readonly run: RunSync }) | null>(null);

  useEffect(
    () =>
      syncWindow.register(async (run, introNote) => {
        const start = { run, introNote, phase: 'auth', percent: 0 } as const;
        let isOpen = false;
        // Once it was closed, or shows another sync, this one goes on unseen.
        function show(change: (before: ShownSync) => Partial<ShownSync>): void {
          if (!isOpen) setShown(start);
          isOpen = true;
          setShown((before) => (before?.run === run ? { ...before, ...change(before) } : before));
        }
        const end = (outcome: ShownSync['outcome']) => show(() => ({ percent: 100, outcome }));
        try {
          const result = await run((phase, progress) =>
            // After a broken sync the catalogue is fetched twice: the bar doesn't go back.
            show(({ percent }) => ({ phase, percent: Math.max(percent, Math.round(progress * 100)) })),
          );
          const offer = setTimeout(() => show(() => ({ mayClose: true })), WORTH_LEAVING);
          result.sorvakSales
            .then(
              (sales) => end({ success: successText(result, sales), isPartly: result.taken.refused > 0 }),
              (error) => end({ error }),
            )
            .finally(() => clearTimeout(offer));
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
  const closes = shown?.outcome || shown?.mayClose;
  return (
    <Modal visible={shown !== null} level="upkeep" onRequestClose={closes ? close : undefined}>
      {shown ? <SorvakProgrammationSyncScreen sync={shown} onClose={close} /> : null}
    </Modal>
  );
}
