import { useContext, useLayoutEffect, useRef, useState } from 'react';
import { errorText } from '../data/errorText';
import { wasStored } from '../data/writeSurely';
import { TextError } from '../i18n/TextError';
import { useTranslation } from '../i18n/useTranslation';
import { ChangeRightContext } from './ChangeRightContext';
import { useToast } from './toasts/useToast';

/** Tells the operator how a change ended: the toasts, or the messages of `useMessageDialog`. */
export type Teller = {
  readonly showError: (text: string) => unknown;
  readonly showSuccess: (text: string) => unknown;
};

type Ending = {
  /** What the operator reads when there is nothing more exact to say; it may quote the error. */
  readonly failure: string | ((error: unknown) => string);
  /** Stands before the error in the log. */
  readonly log: string;
  /** Only after a change that was stored; by then the new data may have taken the calling screen away. */
  readonly onDone?: () => void;
};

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
  const { t } = useTranslation();
  const toasts = useToast();
  const mayChange = useContext(ChangeRightContext);
  const isBusy = useRef(false);
  const [isRunning, setIsRunning] = useState(false);
  const [ended, setEnded] = useState(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: free again once the end is on the screen
  useLayoutEffect(() => {
    isBusy.current = false;
  }, [ended]);

  async function change(work: () => unknown, { failure, log, onDone }: Ending): Promise<void> {
    if (isBusy.current) return;
    const { showError } = teller ?? toasts;
    if (!mayChange()) {
      showError(t('access.refused.message'));
      return;
    }
    isBusy.current = true;
    try {
      const running = attempt(work);
      // No waiting where there is nothing to wait for: the next frame shows the end.
      if (running instanceof Promise) setIsRunning(true);
      const failed = running instanceof Promise ? await running : running;
      if (failed) {
        // A refusal that tells the operator what to do isn't a fault of the register.
        console[failed.error instanceof TextError ? 'warn' : 'error'](log, failed.error);
        const { error } = failed;
        showError(errorText(error, typeof failure === 'string' ? failure : failure(error)));
      } else onDone?.();
    } finally {
      setIsRunning(false);
      setEnded((count) => count + 1);
    }
  }

  return { change, isRunning };
}

type Failed = { readonly error: unknown };

function attempt(work: () => unknown): Failed | null | Promise<Failed | null> {
  const judge = (error: unknown) => {
    const stored = wasStored(error);
    return stored === false ? { error } : stored.then((isStored) => (isStored ? null : { error }));
  };
  try {
    const result = work();
    return result instanceof Promise ? result.then(() => null, judge) : null;
  } catch (error) {
    return judge(error);
  }
}
