import { useContext } from 'react';
import { errorText } from '../data/errorText';
import { wasStored } from '../data/writeSurely';
import { TextError } from '../i18n/TextError';
import { useTranslation } from '../i18n/useTranslation';
import { ChangeRightContext } from './ChangeRightContext';
import type { Teller } from './Teller';
import { useToast } from './toasts/useToast';

export type Ending = {
  /** What the operator reads when there is nothing more exact to say; it may quote the error. */
  readonly failure: string | ((error: unknown) => string);
  /** Stands before the error in the log. */
  readonly log: string;
  /** Only after a change that was stored; by then the new data may have taken the calling screen away. */
  readonly onDone?: () => void;
};

/**
 * What `useChange` does each time, for a form that stores itself while somebody types: whoever has lost the right to
 * the page is refused, a failure is logged and told. Answers whether the change was stored.
 */
export function useAttempt(teller?: Pick<Teller, 'showError'>) {
  const { t } = useTranslation();
  const toasts = useToast();
  const mayChange = useContext(ChangeRightContext);

  return (work: () => unknown, { failure, log, onDone }: Ending): boolean | Promise<boolean> => {
    const { showError } = teller ?? toasts;
    if (!mayChange()) {
      showError(t('access.refused.message'));
      return false;
    }
    const end = (failed: Failed | null): boolean => {
      if (!failed) {
        onDone?.();
        return true;
      }
      const { error } = failed;
      // A refusal that tells the operator what to do isn't a fault of the register.
      console[error instanceof TextError ? 'warn' : 'error'](log, error);
      showError(errorText(error, typeof failure === 'string' ? failure : failure(error)));
      return false;
    };
    const running = attempt(work);
    return running instanceof Promise ? running.then(end) : end(running);
  };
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
