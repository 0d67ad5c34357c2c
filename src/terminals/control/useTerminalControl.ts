/*
 * Keeps what the terminal's dialog shows and carries out its actions. While the dialog is visible,
 * `refresh` reads the terminal and a listener collects its live text. Every button goes through
 * `run`, which marks the action as busy, awaits it, and turns a failure into a toast. The actions
 * go to the driver, the closing service or the Nexi service, and those that change the terminal's
 * state read it again afterwards. `terminalUse` is shared with work begun outside the dialog.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { useTranslation } from '../../i18n/useTranslation';
import { messageOf } from '../../platform/messageOf';
import { inTime } from '../../platform/time/inTime';
import { useToast } from '../../ui/toasts/useToast';
import { TpeBalanceService } from '../closing/TpeBalanceService';
import { NexiOpiService } from '../NexiOpiService';
import { switchOffTerminal } from '../switchOffTerminal';
import { terminalModelOf } from '../TERMINAL_MODELS';
import { TpeError } from '../TpeError';
import { terminalErrorText } from '../terminalErrorText';
import { terminalUse } from '../terminalUse';
import { readTerminal, type TerminalReading } from './readTerminal';

/**
 * Each name is also a key of `FAILURES` and of `actions`, and the dialog builds button labels from
 * it, so a new one has to be added in all these places.
 */
export type ControlAction = 'activate' | 'deactivate' | 'balance' | 'reprint' | 'cardCircuits' | 'refresh';

const FAILURES = {
  activate: 'modals.tpeControl.errors.activationError',
  deactivate: 'modals.tpeControl.errors.deactivationError',
  balance: 'modals.tpeControl.errors.balanceError',
  reprint: 'modals.tpeControl.errors.reprintError',
  cardCircuits: 'modals.tpeControl.errors.cardCircuitsError',
  refresh: 'modals.tpeControl.statusUnknownFallback',
} as const;

const PATIENCE_TO_CONNECT = 90_000;
/**
 * Dropping a connection that failed is given this long, so that a driver that hangs doesn't keep
 * the terminal in use.
 */
const PATIENCE_TO_LEAVE = 3000;
/** A closing that takes longer may never end. */
const USUAL_CLOSING = 20_000;

type Props = {
  readonly visible: boolean;
  readonly tpeModel: string;
  readonly onStatusChange?: ((state: TerminalReading['state']) => void) | undefined;
};

/** What the terminal's dialog shows, and everything that it can do. */
export function useTerminalControl({ visible, tpeModel, onStatusChange }: Props) {
  const { t } = useTranslation();
  const toast = useToast();
  const { driver } = terminalModelOf(tpeModel);
  const [reading, setReading] = useState<TerminalReading | null>(null);
  const [busy, setBusy] = useState<ControlAction | null>(null);
  const [mayHang, setMayHang] = useState(false);
  const [liveText, setLiveText] = useState('');
  const [receipt, setReceipt] = useState('');
  const [brands, setBrands] = useState('');
  // The number of the latest reading asked for; an answer with a lower one is out of date.
  const lastAsked = useRef(0);
  // Keeps the newest callback without making `refresh` depend on it. Else a caller that passes a
  // new function at each render would restart the watching each time, which reads the terminal
  // again and clears the receipt.
  const tell = useRef(onStatusChange);
  useEffect(() => {
    tell.current = onStatusChange;
  });

  const refresh = useCallback(async () => {
    const asked = ++lastAsked.current;
    const answer = await readTerminal(tpeModel);
    // If reading 2 is asked for while 1 is under way, 1 is dropped whenever it arrives, even
    // before 2, so an old state can't replace a newer one.
    if (asked !== lastAsked.current) return;
    setReading(answer);
    tell.current?.(answer.state);
  }, [tpeModel]);

  useEffect(() => {
    if (!visible) return;
    void refresh();
    // An event without text leaves the last one standing.
    const watching = driver.addEventListener('terminalStatusChanged', ({ displayContent }) => {
      if (displayContent) setLiveText(displayContent);
    });
    // Runs on hiding, on a change of driver or model, and on unmounting. The live text is left
    // alone on purpose of none of these: only receipt and brands go.
    return () => {
      watching.remove();
      setReceipt('');
      setBrands('');
    };
  }, [visible, driver, refresh]);

  // Each change of `busy` takes the permission back, and only a closing can earn it again. One
  // that ends after 19 seconds clears its timer and unlocks nothing; pressing `deactivate` during
  // a hanging one locks that button again.
  useEffect(() => {
    setMayHang(false);
    if (busy !== 'balance') return;
    const timer = setTimeout(() => setMayHang(true), USUAL_CLOSING);
    return () => clearTimeout(timer);
  }, [busy]);

  const actions: Record<ControlAction, () => Promise<unknown>> = {
    refresh,

    async activate() {
      // `busy` knows only the actions of this dialog; this also catches work begun elsewhere.
      if (terminalUse.isBusy) throw new TpeError(t('modals.tpeControl.transactionStatus.BUSY'));
      // Two connections at once would end each other.
      const connecting = driver
        .waitForAutoConnect()
        .then((isConnected) => isConnected || driver.autoConnect(500, 2, 'tpe-modal'));
      // The attempt is already running when it is handed over, so running out of time doesn't end
      // it by itself. That is why the connection is dropped below.
      const isActive = await inTime(
        PATIENCE_TO_CONNECT,
        t('modals.tpeControl.errors.noAnswer'),
        () => connecting,
      ).catch((error) => {
        // Else the next attempt would wait for this one. A payment begun meanwhile keeps its connection.
        terminalUse.run(() => inTime(PATIENCE_TO_LEAVE, '', () => driver.dispose())).catch(() => {});
        // Thrown on without waiting for the dropping, so that `run` can report the failure at
        // once.
        throw error;
      });
      await refresh();
      if (isActive) toast.showSuccess(t('modals.tpeControl.toasts.activated'));
      else toast.showError(t('modals.tpeControl.toasts.activationFailed'));
    },

    async deactivate() {
      // If this throws, the two lines below are skipped and `run` shows the error.
      await switchOffTerminal(driver);
      await refresh();
      toast.showInfo(t('modals.tpeControl.toasts.deactivated'));
    },

    async balance() {
      const result = await TpeBalanceService.runBalanceAndPersistAndPrint(tpeModel);
      // A closing that failed is an error, while one that was only not printed is a warning, as it
      // counts all the same.
      if (!result.success) toast.showError(result.error || t('modals.tpeControl.errors.balanceError'));
      else if (result.printed) toast.showSuccess(t('modals.tpeControl.toasts.balancePrinted'));
      else toast.showWarning(result.printError || t('modals.tpeControl.toasts.balancePrintFailed'));
      // Comes on top of the toast above: storing can fail whether or not the closing was printed.
      if (result.storeError) toast.showWarning(result.storeError);
      await refresh();
    },

    async reprint() {
      const { success, receiptClient, receiptMerchant } = await terminalUse.run(() =>
        NexiOpiService.reprintLastReceipt(),
      );
      if (!success) {
        toast.showError(t('modals.tpeControl.toasts.reprintFailed'));
        // A receipt shown earlier stays.
        return;
      }
      // The guest's copy goes first, then the merchant's. With neither, the empty text removes the
      // panel and a warning explains it.
      const text = receiptClient || receiptMerchant || '';
      setReceipt(text);
      if (text) toast.showSuccess(t('modals.tpeControl.toasts.reprintSuccess'));
      else toast.showWarning(t('modals.tpeControl.toasts.reprintEmpty'));
    },

    async cardCircuits() {
      const circuits = await terminalUse.run(() => NexiOpiService.getCardCircuits());
      // A brand without a name appears by its code. An empty list gives '', which hides the panel.
      setBrands(circuits.map(({ displayName, code }) => displayName || code).join(', '));
      if (circuits.length === 0) toast.showWarning(t('modals.tpeControl.toasts.cardCircuitsFailed'));
    },
  };

  // Failures of an action end here as a toast, so the buttons can call it without awaiting it. Two
  // can overlap: when `deactivate` ends a hanging `balance`, `busy` already says 'deactivate', and
  // the end of `balance` leaves it so.
  async function run(action: ControlAction): Promise<void> {
    setBusy(action);
    try {
      await actions[action]();
    } catch (error) {
      toast.showError(terminalErrorText(error, messageOf(error, t(FAILURES[action]))));
    } finally {
      // Another one may have been started to end this one.
      setBusy((current) => (current === action ? null : current));
    }
  }

  return { reading, busy, mayHang, liveText, receipt, brands, run };
}
