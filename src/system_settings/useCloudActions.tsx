/*
 * Lets a settings page pair the register by a code, synchronise it on demand and send all its
 * sales again. What is known of the pairing is loaded at the start, after a pairing and at each
 * SYNC_COMPLETE_EVENT. A pairing leads on to a first synchronisation and then to a message.
 * Sending the sales has a window of its own, whose whole content is the replay state: progress
 * replaces it until an outcome is set, and closing the window clears it.
 */
import { type ReactNode, useCallback, useEffect, useState } from 'react';
import { SorvakPairingModal } from '../cloud/pairing/SorvakPairingModal';
import { type BoSyncTier, type PairingSummary, SorvakCloudService } from '../cloud/SorvakCloudService';
import { type SalesPushed, SorvakSaleSyncService } from '../cloud/sales/SorvakSaleSyncService';
import { SorvakProgrammationSyncController } from '../cloud/sync/SorvakProgrammationSyncController';
import type { ShownSync } from '../cloud/sync/SorvakProgrammationSyncScreen';
import { SorvakProgrammationSyncWindow } from '../cloud/sync/SorvakProgrammationSyncWindow';
import { SYNC_COMPLETE_EVENT } from '../cloud/sync/SYNC_COMPLETE_EVENT';
import { TextError } from '../i18n/TextError';
import { useTranslation } from '../i18n/useTranslation';
import { deviceEvents } from '../platform/deviceEvents';
import { messageOf } from '../platform/messageOf';
import { platform } from '../platform/platform';
import { useAttempt } from '../ui/useAttempt';
import { useChange } from '../ui/useChange';
import type { Messages } from '../ui/useMessageDialog';

type Pairing = { readonly summary: PairingSummary | null; readonly tier: BoSyncTier };
type Replay = ShownSync & { readonly detail?: string };

type CloudActions = Pairing & {
  readonly isBusy: boolean;
  /** The window that tells of the sales is open. */
  readonly isReplayShown: boolean;
  readonly openPairing: () => void;
  readonly synchronise: (options?: { readonly forceFullCatalogPull: true }) => void;
  readonly replayAllSales: () => void;
  /** To be drawn somewhere in the page. */
  readonly cloudDialogs: ReactNode;
};

/**
 * What the sales window opens with, and what every progress step is laid over, so that a step
 * needs to give just what differs.
 */
const START: ShownSync = { introNote: '', phase: 'sorvak_sales', percent: 5 };

/** Pairs the register with the back office, and exchanges with it what somebody asks for. */
export function useCloudActions({
  showMessage,
  showError,
}: Pick<Messages, 'showMessage' | 'showError'>): CloudActions {
  const { t } = useTranslation();
  const [known, setKnown] = useState<Pairing>({ summary: null, tier: 'none' });
  const [isPairingOpen, setIsPairingOpen] = useState(false);
  const [replay, setReplay] = useState<Replay | null>(null);
  // Binds a title to showError, so that each kind of work reports its failures under its own
  // heading.
  const titled = (title: string) => ({ showError: (text: string) => showError(text, title) });
  const pairing = useChange(titled(t('settings.system.pairingError.title')));
  const synchronising = useAttempt(titled(t('settings.system.sync.title')));
  const sending = useChange(titled(t('settings.system.resendSales.button')));
  // A synchronisation on demand doesn't count as busy here.
  const isBusy = pairing.isRunning || sending.isRunning;

  // Must stay the same function between renders, because the effect below depends on it. A new one
  // each time would load again, set a new state, render and so go on without end.
  const loadSorvakCloudState = useCallback(async () => {
    try {
      const summary = await SorvakCloudService.getPairingSummary();
      // Both are set at once, so that no render pairs an old tier with a new summary. Without a
      // summary the tier is 'none' and isn't asked for.
      setKnown({ summary, tier: summary ? await SorvakCloudService.getBoSyncTier() : 'none' });
    } catch (error) {
      // The state known before stays on the screen.
      console.error('[Systeme] etat Sorvak Cloud:', error);
    }
  }, []);
  useEffect(() => {
    void loadSorvakCloudState();
    // What on returns serves as the cleanup, which ends the listening when the page goes.
    return deviceEvents.on(SYNC_COMPLETE_EVENT, loadSorvakCloudState);
  }, [loadSorvakCloudState]);

  const pair = (code: string) =>
    void pairing.change(
      async () => {
        const { device_type } = await SorvakCloudService.pairWithCode(code);
        // A customer display: nothing of the register may go on behind the guest's screen.
        if (device_type === 'afficheur') return platform.restart();
        // Reached once the code was accepted. After a refused one the dialog stays open for
        // another try.
        setIsPairingOpen(false);
        await loadSorvakCloudState();
        const introNote = t('app.syncAfterPairing');
        // Its window tells when it fails.
        await SorvakProgrammationSyncController.requestSorvakProgrammationSync({ introNote }).catch(() => {});
        showMessage({
          title: t('settings.system.pairingSuccess.title'),
          message: t('settings.system.pairingSuccess.message'),
          icon: 'checkmark-circle-outline',
          confirmText: t('common.ok'),
          showCancel: false,
          // Waits behind the outcome of the sync.
          level: 'dialog',
        });
      },
      {
        failure: (error) => messageOf(error, t('settings.system.pairingError.message')),
        log: '[Systeme] association:',
      },
    );

  // Spreading missing options adds nothing, and asksSeeding comes last so that it is set in either
  // case.
  const synchronise = (options?: { readonly forceFullCatalogPull: true }) =>
    void synchronising(
      () =>
        SorvakProgrammationSyncController.requestSorvakProgrammationSync({ ...options, asksSeeding: true }),
      {
        failure: (error) => messageOf(error, t('settings.system.sync.error')),
        log: '[Systeme] synchronisation:',
      },
    );

  const replayAllSales = () =>
    void sending.change(
      async () => {
        // Asked anew and not taken from known, which may be out of date. The exception comes
        // before the window opens, so this refusal is shown as an ordinary error.
        if ((await SorvakCloudService.getBoSyncTier()) === 'none')
          throw new TextError('settings.system.resendSales.notShared');
        setReplay({ ...START, detail: t('settings.system.resendSales.preparing') });
        // Once the window was closed they go on unseen.
        const show = (now: Partial<Replay>) => setReplay((before) => before && { ...START, ...now });
        // The window is open from here on, so a failure becomes its outcome and isn't passed on to
        // sending, which would report it in a second place.
        try {
          const pushed = await SorvakSaleSyncService.pushUnsentTicketsAfterManualSync({
            includeAlreadyPushed: true,
            // Held between 8 and 98, so that the bar moves on from the opening 5 and 100 is left
            // for the outcome. Of 200 sales, 2 give 1, raised to 8; 150 give 75; all 200 give 100,
            // lowered to 98. With a total of 0 there is nothing to divide by, so it goes straight
            // to 98.
            onProgress: (done, total) =>
              show({
                percent: total > 0 ? Math.min(98, Math.max(8, Math.round((done / total) * 100))) : 98,
                detail:
                  total > 0
                    ? t('settings.system.resendSales.progress', { done, total })
                    : t('settings.system.resendSales.noTickets'),
              }),
          });
          show({ percent: 100, outcome: outcomeOf(pushed) });
        } catch (error) {
          console.warn('[Systeme] renvoi des ventes:', error);
          show({ percent: 100, outcome: { error } });
        }
      },
      { failure: t('settings.system.resendSales.notShared'), log: '[Systeme] renvoi des ventes:' },
    );

  // A single failed sale makes the outcome an error, even when the others arrived: with 10 sales
  // and 2 failed, the text gives all three counts.
  function outcomeOf({ sent, total, failed }: SalesPushed): ShownSync['outcome'] {
    if (failed > 0)
      return { error: new TextError('settings.system.resendSales.partial', { sent, total, failed }) };
    // Having had no sales to send counts as a success, with a text of its own.
    return {
      success:
        total > 0
          ? t('settings.system.resendSales.complete', { sent, total })
          : t('settings.system.resendSales.noTicketsResent'),
    };
  }

  const cloudDialogs = (
    <>
      {isPairingOpen ? (
        <SorvakPairingModal busy={isBusy} onPair={pair} onClose={() => setIsPairingOpen(false)} />
      ) : null}
      {replay ? (
        <SorvakProgrammationSyncWindow sync={replay} detail={replay.detail} onClose={() => setReplay(null)} />
      ) : null}
    </>
  );
  return {
    ...known,
    isBusy,
    isReplayShown: replay !== null,
    openPairing: () => setIsPairingOpen(true),
    synchronise,
    replayAllSales,
    cloudDialogs,
  };
}
