/*
 * Offers two deletions, of the sales or of everything, or only a notice when the tier puts the
 * back office in charge. Each row opens a ResetDialog, whose confirmation runs the work through
 * one shared change helper. That helper supplies the running state and the failure message, while
 * attempt closes the dialog and reads the tier again. The tier is also read after each sync, so
 * the section can switch views while it is on screen.
 */
import { useEffect, useState } from 'react';
import { SYNC_COMPLETE_EVENT } from '../../cloud/sync/SYNC_COMPLETE_EVENT';
import { useBoSyncTier } from '../../cloud/useBoSyncTier';
import { useTranslation } from '../../i18n/useTranslation';
import { deviceEvents } from '../../platform/deviceEvents';
import { onceDrawn } from '../../ui/onceDrawn';
import { useTheme } from '../../ui/theme/useTheme';
import { useToast } from '../../ui/toasts/useToast';
import { useChange } from '../../ui/useChange';
import { ButtonRow } from '../rows/ButtonRow';
import { SectionCard } from '../SectionCard';
import { deleteAllSales } from './deleteAllSales';
import { getResetSectionMode } from './getResetSectionMode';
import { ResetDialog } from './ResetDialog';
import { useBoWipePending } from './useBoWipePending';

type Props = {
  /** Deletes everything that the register has stored, and leaves this page. */
  onResetData: () => Promise<void>;
};

/** The ways to start over. Where the back office gets the sales, it alone offers them. */
export function ResetSection({ onResetData }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { showSuccess } = useToast();
  const { tier, refresh } = useBoSyncTier();
  const isWipePending = useBoWipePending();
  // At most one dialog is open, which is why both can share a single isRunning.
  const [opened, setOpened] = useState<'sales' | 'data' | null>(null);
  const { change, isRunning } = useChange();
  // What the subscription returns goes to React as the effect's cleanup.
  useEffect(() => deviceEvents.on(SYNC_COMPLETE_EVENT, refresh), [refresh]);

  /** The dialog goes however it ends; what became of it is told. */
  async function attempt(work: () => Promise<void>): Promise<void> {
    // There is no catch: an error still reaches change, which tells and logs it, after the dialog
    // has been closed.
    try {
      // Lets the dialog show its running text before the work begins.
      await onceDrawn();
      await work();
    } finally {
      setOpened(null);
      // The back office may have taken over during the work; reading the tier again brings up the
      // right view.
      refresh();
    }
  }

  const deleteSales = () =>
    void change(
      () =>
        attempt(async () => {
          // False means that the back office has the sales now and nothing was deleted. No success
          // is told then; the refreshed section explains it.
          if (await deleteAllSales()) showSuccess(t('settings.system.dialogs.deleteSales.success'));
        }),
      {
        failure: t('settings.system.dialogs.deleteSales.error'),
        log: 'Erreur lors de la suppression des ventes:',
      },
    );
  // Tells no success of its own, since onResetData leaves this page when it is done.
  const resetData = () =>
    void change(() => attempt(onResetData), {
      failure: t('settings.system.dialogs.resetData.error'),
      log: 'Erreur lors de la réinitialisation:',
    });

  // Returns before the dialogs below, so one that is open disappears as soon as the tier changes
  // to the back office. The row has no onPress and only informs; its text depends on whether a
  // wipe is still pending.
  if (getResetSectionMode(tier) === 'bo') {
    return (
      <SectionCard title={t('settings.system.sections.reset')}>
        <ButtonRow
          icon="cloud-outline"
          title={t('settings.system.boManaged.title')}
          description={t(`settings.system.boManaged.${isWipePending ? 'pending' : 'description'}`)}
        />
      </SectionCard>
    );
  }
  return (
    <>
      <SectionCard title={t('settings.system.sections.reset')}>
        <ButtonRow
          icon="trash-outline"
          title={t('settings.system.deleteAllSales.title')}
          color={colors.warning}
          description={t('settings.system.deleteAllSales.description')}
          onPress={() => setOpened('sales')}
        />
        <ButtonRow
          icon="refresh-outline"
          title={t('settings.system.resetData.title')}
          color={colors.error}
          description={t('settings.system.resetData.description')}
          onPress={() => setOpened('data')}
        />
      </SectionCard>
      {opened === 'sales' ? (
        <ResetDialog
          tone="warning"
          steps={[
            {
              title: t('settings.system.dialogs.deleteSales.title'),
              description: t('settings.system.dialogs.deleteSales.description'),
            },
            {
              title: t('settings.system.dialogs.deleteSales.title'),
              description: t('settings.system.dialogs.deleteSales.confirmDescription'),
            },
          ]}
          confirm={t('settings.system.dialogs.deleteSales.confirm')}
          running={isRunning ? t('settings.system.dialogs.deleteSales.deleting') : null}
          onConfirm={deleteSales}
          onClose={() => setOpened(null)}
        />
      ) : null}
      {opened === 'data' ? (
        <ResetDialog
          tone="error"
          steps={[
            {
              title: t('settings.system.dialogs.resetData.title'),
              description: t('settings.system.dialogs.resetData.description'),
            },
            {
              title: t('settings.system.dialogs.resetData.confirmTitle'),
              description: t('settings.system.dialogs.resetData.confirmDescription'),
            },
          ]}
          confirm={t('settings.system.dialogs.resetData.confirm')}
          running={isRunning ? t('settings.system.dialogs.resetData.resetting') : null}
          onConfirm={resetData}
          onClose={() => setOpened(null)}
        />
      ) : null}
    </>
  );
}
