import { type ReactNode, useEffect, useRef, useState } from 'react';
import { useTranslation } from '../../i18n/useTranslation';
import { platform } from '../../platform/platform';
import { useMessageDialog } from '../../ui/useMessageDialog';
import { useOneAtATime } from '../../ui/useOneAtATime';
import { POSModelSelectionModal } from '../POSModelSelectionModal';

type Source = 'config' | 'local' | 'cloud';

export type Load = {
  readonly source: Source;
  /** Fills the register and says what it holds now. Until it begins to write, the signal can end it. */
  readonly run: (signal: AbortSignal) => Promise<{ readonly title: string; readonly message: string }>;
  /** What the operator reads of a failure. */
  readonly explain: (error: unknown) => string;
  /** Stands before the failure in the log. */
  readonly log: string;
};

export type Question = {
  readonly title: string;
  /** What will be in the place of the present data. */
  readonly name: string;
  readonly confirm: string;
};

export type Loads = {
  /** What is being loaded now, if anything. */
  readonly running: Source | null;
  /** Loads at once, or after the question if there is one. Nothing happens while something is being loaded. */
  readonly start: (load: Load, question: Question | null) => void;
  /** To be drawn somewhere in the screen. */
  readonly loadDialogs: ReactNode;
};

/**
 * Fills the register from one place at a time, and leads on to the cashier afterwards. Who leaves the screen has
 * changed their mind: what hasn't begun to write by then doesn't.
 */
export function useLoads(onNavigateToCashier?: () => void): Loads {
  const { t } = useTranslation();
  const { showMessage, showError, messageDialog } = useMessageDialog();
  const { run } = useOneAtATime();
  const [running, setRunning] = useState<Source | null>(null);
  const [asksModel, setAsksModel] = useState(false);
  const leaving = useRef(new AbortController());
  useEffect(() => {
    const own = new AbortController();
    leaving.current = own;
    return () => own.abort();
  }, []);

  function goOn(): void {
    if (platform.os === 'ios') onNavigateToCashier?.();
    else setAsksModel(true);
  }

  const begin = ({ source, run: load, explain, log }: Load) =>
    run(async () => {
      const { signal } = leaving.current;
      setRunning(source);
      try {
        showMessage({
          ...(await load(signal)),
          icon: 'checkmark-circle-outline',
          confirmText: t('common.continue'),
          showCancel: false,
          messageAlign: 'left',
          onConfirm: goOn,
        });
      } catch (error) {
        if (signal.aborted) return;
        console.error(log, error);
        showError(explain(error));
      } finally {
        setRunning(null);
      }
    });

  function start(load: Load, question: Question | null): void {
    if (!question) return void begin(load);
    showMessage({
      title: question.title,
      message: t('loadConfig.local.confirmMessage', { filename: question.name }),
      icon: 'warning-outline',
      confirmText: question.confirm,
      confirmButtonStyle: 'danger',
      onConfirm: () => void begin(load),
    });
  }

  function leave(): void {
    setAsksModel(false);
    onNavigateToCashier?.();
  }

  const loadDialogs = (
    <>
      {messageDialog}
      {asksModel ? <POSModelSelectionModal onComplete={leave} onClose={leave} /> : null}
    </>
  );
  return { running, start, loadDialogs };
}
