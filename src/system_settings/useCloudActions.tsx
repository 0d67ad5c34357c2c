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
import type { Messages } from '../ui/useMessageDialog';
import { useOneAtATime } from '../ui/useOneAtATime';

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

const START: ShownSync = { introNote: '', phase: 'sorvak_sales', percent: 5 };

/** Pairs the register with the back office, and exchanges with it what somebody asks for. */
export function useCloudActions({
  showMessage,
  showError,
}: Pick<Messages, 'showMessage' | 'showError'>): CloudActions {
  const { t } = useTranslation();
  const [pairing, setPairing] = useState<Pairing>({ summary: null, tier: 'none' });
  const [isPairingOpen, setIsPairingOpen] = useState(false);
  const [replay, setReplay] = useState<Replay | null>(null);
  const { isRunning: isBusy, run } = useOneAtATime();

  const loadSorvakCloudState = useCallback(async () => {
    try {
      const summary = await SorvakCloudService.getPairingSummary();
      setPairing({ summary, tier: summary ? await SorvakCloudService.getBoSyncTier() : 'none' });
    } catch (error) {
      console.error('[Systeme] etat Sorvak Cloud:', error);
    }
  }, []);
  useEffect(() => {
    void loadSorvakCloudState();
    return deviceEvents.on(SYNC_COMPLETE_EVENT, loadSorvakCloudState);
  }, [loadSorvakCloudState]);

  const pair = (code: string) =>
    run(async () => {
      try {
        const { device_type } = await SorvakCloudService.pairWithCode(code);
        // A customer display: nothing of the register may go on behind the guest's screen.
        if (device_type === 'afficheur') {
          platform.restart();
          return;
        }
      } catch (error) {
        console.warn('[Systeme] association:', error);
        showError(
          messageOf(error, t('settings.system.pairingError.message')),
          t('settings.system.pairingError.title'),
        );
        return;
      }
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
    });

  async function synchronise(options?: { readonly forceFullCatalogPull: true }): Promise<void> {
    try {
      await SorvakProgrammationSyncController.requestSorvakProgrammationSync({
        ...options,
        asksSeeding: true,
      });
    } catch (error) {
      console.warn('[Systeme] synchronisation:', error);
      showError(messageOf(error, t('settings.system.sync.error')), t('settings.system.sync.title'));
    }
  }

  const replayAllSales = () =>
    run(async () => {
      if ((await SorvakCloudService.getBoSyncTier()) === 'none') {
        showError(t('settings.system.resendSales.notShared'), t('settings.system.resendSales.button'));
        return;
      }
      setReplay({ ...START, detail: t('settings.system.resendSales.preparing') });
      const end = (outcome: ShownSync['outcome']) => setReplay({ ...START, percent: 100, outcome });
      try {
        const pushed = await SorvakSaleSyncService.pushUnsentTicketsAfterManualSync({
          includeAlreadyPushed: true,
          onProgress: (done, total) =>
            setReplay({
              ...START,
              percent: total > 0 ? Math.min(98, Math.max(8, Math.round((done / total) * 100))) : 98,
              detail:
                total > 0
                  ? t('settings.system.resendSales.progress', { done, total })
                  : t('settings.system.resendSales.noTickets'),
            }),
        });
        end(outcomeOf(pushed));
      } catch (error) {
        console.warn('[Systeme] renvoi des ventes:', error);
        end({ error });
      }
    });

  function outcomeOf({ sent, total, failed }: SalesPushed): ShownSync['outcome'] {
    if (failed > 0)
      return { error: new TextError('settings.system.resendSales.partial', { sent, total, failed }) };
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
    ...pairing,
    isBusy,
    isReplayShown: replay !== null,
    openPairing: () => setIsPairingOpen(true),
    synchronise: (options) => void synchronise(options),
    replayAllSales: () => void replayAllSales(),
    cloudDialogs,
  };
}
