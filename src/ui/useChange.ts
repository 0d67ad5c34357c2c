import { useLayoutEffect, useRef, useState } from 'react';
import type { Teller } from './Teller';
import { type Ending, useAttempt } from './useAttempt';

/**
 * The way to store something from a screen:
 *
 *     const { change, isRunning } = useChange();
 *     const archive = () =>
 *       change(() => ArticleService.archive(id), { onDone: onClose, failure: t('…'), log: 'Archivage impossible:' });
 *
 * It happens once, however often the button is pressed: until the screen shows what came of it, another press does
 * nothing. Whoever has lost the right to the page is refused. A failure is logged and told. When the device's answer
 * is lost, the change goes on until it is known whether it was stored. What is stored at once is done when `change`
 * returns. To store a form, take a `RecordDialog`.
 */
export function useChange(teller?: Pick<Teller, 'showError'>) {
  const attempt = useAttempt(teller);
  const isBusy = useRef(false);
  const [isRunning, setIsRunning] = useState(false);
  const [ended, setEnded] = useState(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: free again once the end is on the screen
  useLayoutEffect(() => {
    isBusy.current = false;
  }, [ended]);

  async function change(work: () => unknown, ending: Ending): Promise<void> {
    if (isBusy.current) return;
    isBusy.current = true;
    try {
      const end = attempt(work, ending);
      // No waiting where there is nothing to wait for: the next frame shows the end.
      if (end instanceof Promise) {
        setIsRunning(true);
        await end;
      }
    } finally {
      setIsRunning(false);
      setEnded((count) => count + 1);
    }
  }

  return { change, isRunning };
}
