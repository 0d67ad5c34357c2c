/*
 * Holds the state and the actions behind the backup settings. On mount the stored values are read
 * into one form, which the actions then work from. Saving, syncing, sending and resyncing go
 * through `act`, which clears the old message and shows the one its work answers. Volume,
 * automatic mode and interval are stored as soon as they are chosen, through `store`. Each of
 * these five ways has a `useChange` of its own, whose `isRunning` is handed out for the four
 * actions run by `act`.
 */
import { useEffect, useState } from 'react';
import { daysLater, startOfDay } from '../../data/dates/days';
import { errorText } from '../../data/errorText';
import { useTranslation } from '../../i18n/useTranslation';
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import { nextTurn } from '../../platform/time/nextTurn';
import type { DateRange } from '../../ui/calendar/DateRange';
import { useChange } from '../../ui/useChange';
import { AutoBackupService, type LastFallback } from '../AutoBackupService';
import { BackupSyncService } from '../BackupSyncService';
import type { BackupType } from '../cloud/cloudAccess';
import { backupFiles } from '../files/backupFiles';
import { backupVolumes, type StorageVolume } from '../volumes/backupVolumes';
import { type FoundVolumes, findBackupVolumes } from '../volumes/findBackupVolumes';

/**
 * The one message shown at a time; a new one replaces the last.
 */
export type ConfigMessage = { readonly type: 'error' | 'success' | 'info'; readonly text: string };

type Stored = {
  readonly type: BackupType;
  readonly password: string;
  readonly deviceCode: string | null;
  /** None where the installation names no cloud. */
  readonly dashboardUrl: string | null;
  readonly isAuto: boolean;
  readonly interval: number;
  readonly lastBackup: Date | null;
  readonly lastFallback: LastFallback | null;
};

/**
 * What the form shows until the stored values are read, and what it keeps showing when they can't
 * be.
 */
const INITIAL: Stored = {
  type: 'local',
  password: '',
  deviceCode: null,
  dashboardUrl: null,
  isAuto: false,
  interval: 24,
  lastBackup: null,
  lastFallback: null,
};

async function readStored(): Promise<Stored> {
  // The eight answers are read side by side, and one that fails makes the whole reading fail. The
  // dashboard's address is the exception: its failure turns into null, so the other settings still
  // show.
  const [type, password, deviceCode, dashboardUrl, isAuto, interval, lastBackup, lastFallback] =
    await Promise.all([
      BackupSyncService.getBackupType(),
      BackupSyncService.getCloudPassword(),
      BackupSyncService.getDeviceCode(),
      BackupSyncService.getDashboardUrl().catch(() => null),
      AutoBackupService.isEnabled(),
      AutoBackupService.getInterval(),
      AutoBackupService.getLastBackupDate(),
      AutoBackupService.getLastFallback(),
    ]);
  return {
    type,
    password: password ?? '',
    deviceCode,
    dashboardUrl,
    isAuto,
    interval,
    lastBackup,
    lastFallback,
  };
}

/** What the backup settings show and do. Only the type and the password wait for the save button. */
export function useBackupConfig() {
  const { t } = useTranslation();
  const [form, setForm] = useState(INITIAL);
  const [found, setFound] = useState<FoundVolumes | null>(null);
  const [message, setMessage] = useState<ConfigMessage | null>(null);
  // The function runs for the first render alone. Both ends are the start of today, which makes a
  // period of one day, as both ends count.
  const [period, setPeriod] = useState<DateRange>(() => {
    const today = startOfDay(new Date());
    return { startDate: today, endDate: today };
  });
  const tell = (type: ConfigMessage['type'], text: string) => setMessage({ type, text });
  const teller = { showError: (text: string) => tell('error', text) };
  const saving = useChange(teller);
  const syncing = useChange(teller);
  const sendingConfig = useChange(teller);
  const resyncing = useChange(teller);
  const storing = useChange(teller);
  // Merges into the state as it is at that moment, so that two changes in a row don't undo each
  // other.
  const change = (changes: Partial<Stored>) => setForm((before) => ({ ...before, ...changes }));

  // Runs once, after the first render. On platforms other than Android `found` stays null, as
  // nothing looks for volumes there.
  useEffect(() => {
    readStored().then(setForm, (error) => console.error('Réglages des sauvegardes illisibles:', error));
    if (platform.os === 'android') void findBackupVolumes().then(setFound);
  }, []);

  // Spaces alone count as no password, but the trimming serves this test only: ' a ' is stored
  // with its spaces.
  const hasPassword = form.password.trim() !== '';

  /** Each action tells how it ended; `work` answers that, and what it throws is told, too. */
  const act = (how: ReturnType<typeof useChange>, otherwise: string, work: () => Promise<ConfigMessage>) =>
    how.change(
      async () => {
        // The old message goes first, so that it isn't taken for the outcome of the action that is
        // now running. When `work` throws, the next line sets nothing and `failure` makes the text
        // instead.
        setMessage(null);
        setMessage(await work());
      },
      { failure: (error) => messageOf(error, otherwise), log: 'Réglages des sauvegardes:' },
    );

  // Stores the type and the password as they stand in the form. A missing password is told before
  // anything is stored, and it matters for the cloud alone.
  function save() {
    const { type, password } = form;
    if (type === 'cloud' && !hasPassword)
      return tell('error', t('modals.backupConfig.errors.passwordRequired'));
    return act(saving, t('modals.backupConfig.errors.saveFailed'), async () => {
      await BackupSyncService.setBackupType(type);
      // Any other type than the cloud clears the stored password, while the form keeps what was
      // typed.
      await BackupSyncService.setCloudPassword(type === 'cloud' ? password : null);
      return { type: 'success', text: t('modals.backupConfig.messages.configSaved') };
    });
  }

  function syncNow() {
    if (!hasPassword) return tell('error', t('modals.backupConfig.errors.passwordRequiredBeforeSync'));
    return act(syncing, t('modals.backupConfig.errors.syncFailed'), async () => {
      // A failure becomes null here, so that it leads to a whole backup instead of ending the
      // action. An answer with `synced` false isn't a failure: it ends as information, and no
      // whole backup is made.
      const sent = await BackupSyncService.syncIncremental().catch(() => null);
      if (!sent) return sendWhole();
      if (sent.synced)
        return {
          type: 'success',
          text: t('modals.backupConfig.messages.syncSuccess', { count: sent.ticketsCount }),
        };
      return { type: 'info', text: sent.message || t('modals.backupConfig.messages.noTicketsToSync') };
    });
  }

  /** When the sales alone can't leave, a whole backup may. */
  async function sendWhole(): Promise<ConfigMessage> {
    // `createBackup` answers with `success: false` when the writing fails, so this has to be
    // looked at before the result is passed on.
    const backup = await backupFiles.createBackup();
    if (!backup.success)
      return { type: 'error', text: backup.error || t('modals.backupConfig.errors.backupFailed') };
    const { synced, error, message } = await BackupSyncService.autoSyncAfterBackup(backup);
    return synced
      ? { type: 'success', text: t('modals.backupConfig.messages.syncFullSuccess') }
      : { type: 'error', text: errorText(error || message || t('modals.backupConfig.errors.sendFailed')) };
  }

  function sendConfig() {
    if (!hasPassword) return tell('error', t('modals.backupConfig.errors.passwordRequiredForDashboard'));
    return act(sendingConfig, t('modals.backupConfig.errors.configSaveFailed'), async () => {
      // The password is stored from the form at once, without waiting for the save button, so that
      // the upload after it finds the one typed last. The chosen type isn't stored here.
      await BackupSyncService.setCloudPassword(form.password);
      await BackupSyncService.syncFullBackup();
      return { type: 'success', text: t('modals.backupConfig.messages.configSavedToCloud') };
    });
  }

  function resync() {
    if (!hasPassword) return tell('error', t('modals.backupConfig.errors.passwordRequiredBeforeSync'));
    return act(resyncing, t('modals.backupConfig.errors.resyncError'), async () => {
      // Counts over the whole period. From the 3rd to the 5th the loop marks (3, 3), (4, 4) and
      // (5, 5), and the last day is in because the comparison includes the end.
      let marked = 0;
      // Day by day: the sales of years would keep the next guest waiting.
      for (let day = startOfDay(period.startDate); day <= period.endDate; day = daysLater(day, 1)) {
        marked += BackupSyncService.markTicketsForResync(day, day);
        await nextTurn();
      }
      // With nothing marked the sync is left out, and the operator learns that the period holds no
      // tickets.
      if (marked === 0) return { type: 'info', text: t('modals.backupConfig.messages.noTicketsInPeriod') };
      // Unlike in `syncNow`, a failure isn't caught here: it goes to `act` and is told, and no
      // whole backup takes its place.
      const { synced, ticketsCount, message } = await BackupSyncService.syncIncremental();
      return synced
        ? { type: 'success', text: t('modals.backupConfig.messages.resyncSuccess', { count: ticketsCount }) }
        : { type: 'error', text: message || t('modals.backupConfig.errors.resyncFailed') };
    });
  }

  // Volume, automatic mode and interval share the one `storing`. What should show a success
  // belongs in `onDone`, not in `work`.
  const store = (work: () => unknown, onDone: () => void) =>
    storing.change(work, {
      failure: t('modals.backupConfig.errors.saveFailed'),
      log: 'Réglages des sauvegardes:',
      onDone,
    });

  const chooseVolume = (selected: StorageVolume) =>
    store(
      () => {
        // The answer is kept until the selection is shown, because the choice counts for this run
        // even when it couldn't be stored. The throw afterwards turns false into a failure, so
        // that no success is told.
        const isStored = backupVolumes.setBackupVolumePath(selected.path);
        // Until the register starts anew it holds all the same.
        setFound((before) => before && { ...before, selected });
        if (!isStored) throw new Error('Not stored');
      },
      () => tell('success', t('modals.backupConfig.messages.destinationSaved', { name: selected.name })),
    );

  return {
    form,
    change,
    found,
    message,
    period,
    setPeriod,
    isSaving: saving.isRunning,
    isSyncing: syncing.isRunning,
    isSendingConfig: sendingConfig.isRunning,
    isResyncing: resyncing.isRunning,
    save,
    syncNow,
    sendConfig,
    resync,
    chooseVolume,
    // The form changes in `onDone`, so the switch follows what was stored and not the tap.
    setAuto: (isAuto: boolean) =>
      store(
        () => AutoBackupService.setEnabled(isAuto),
        () => change({ isAuto }),
      ),
    setInterval: (interval: number) =>
      store(
        () => AutoBackupService.setInterval(interval),
        () => change({ interval }),
      ),
  };
}

export type BackupConfig = ReturnType<typeof useBackupConfig>;
