/*
 * Shows the register's settings as one toggle, which saves at once, and four rows that each open a
 * modal. A single piece of state says which modal is open. The modals store their own changes and
 * tell the page only that they close; the rows take their values from the remembered reads and
 * settings hooks, not from the modals. Whether the code is locked is asked of the cloud service
 * instead, so the page asks again whenever a modal closes.
 */
import { useCallback, useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { SorvakCloudService } from '../../cloud/SorvakCloudService';
import { AccountingDayService } from '../../data/dates/AccountingDayService';
import { InitializationService } from '../../data/InitializationService';
import { readDeviseActive } from '../../data/money/getDeviseActive';
import { saveRealmConfig } from '../../data/saveRealmConfig';
import { useIsOn } from '../../data/settings/useIsOn';
import { useSetting } from '../../data/settings/useSetting';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { Card } from '../../ui/Card';
import { SettingsScreenHeader } from '../../ui/settings/SettingsScreenHeader';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useToast } from '../../ui/toasts/useToast';
import { useChange } from '../../ui/useChange';
import { useMessageDialog } from '../../ui/useMessageDialog';
import { ButtonRow } from '../rows/ButtonRow';
import { ToggleRow } from '../rows/ToggleRow';
import { AccountingDaySettingsModal } from './AccountingDaySettingsModal';
import { caisseReads } from './caisseReads';
import { GeneralSettingsModal } from './GeneralSettingsModal';
import { HeaderConfigurationModal } from './HeaderConfigurationModal';
import { ImprimanteCaisseModal } from './ImprimanteCaisseModal';

/**
 * One value per modal. Since the page holds just one of them, or null for none, two modals can't
 * be open together.
 */
type Opened = 'printer' | 'header' | 'general' | 'day';

/** Whether the back office gave this register its code, read anew by the returned function. */
function useCodeCaisseLock(): [boolean, () => void] {
  // Counts as unlocked until the first answer comes, so the row shows the bare code for that
  // moment.
  const [isLocked, setIsLocked] = useState(false);
  // The empty dependency list keeps this function the same across renders. The effect below
  // depends on it and would otherwise ask the service again after every render.
  const read = useCallback(() => {
    // A failed read ends as unlocked and leaves no unhandled rejection.
    SorvakCloudService.isCodeCaisseCloudLocked().then(setIsLocked, () => setIsLocked(false));
  }, []);
  // Reads once on mount. The function returns nothing, as an effect must unless it returns a
  // cleanup; returning the promise would break that rule.
  useEffect(read, [read]);
  return [isLocked, read];
}

/** The register's own settings: its receipts, its code and currency, and when its day starts. */
export function CaisseSettings() {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { showSuccess } = useToast();
  const { change } = useChange();
  const messages = useMessageDialog();
  const [opened, setOpened] = useState<Opened | null>(null);
  const [isCodeLocked, readCodeLock] = useCodeCaisseLock();
  // Can be empty when no printer is found, in which case the row says so.
  const printer = useRemembered(caisseReads.imprimanteCaisse);
  const { hour, minute } = useRemembered(caisseReads.startOfDay);
  // CHF is only what the row shows while no active currency can be read; nothing is stored here.
  const devise = useRemembered(readDeviseActive)?.code ?? 'CHF';
  // An empty string counts as missing too, which ?? would let through as a blank value.
  const code = useSetting('code_caisse') || t('settings.caisse.notConfigured');
  const isPrinting = useIsOn('auto_print_ticket');

  // Runs once when the page mounts and isn't awaited, so the first render may still show the
  // fallbacks above.
  useEffect(() => {
    if (InitializationService.needsInitialization()) void InitializationService.initializeDefaults();
  }, []);

  // Nothing is set locally: the toggle shows isPrinting, which is read from the setting, so it
  // doesn't move ahead of a save that may fail.
  const saveAutoPrintTicket = (isWanted: boolean) =>
    void change(() => saveRealmConfig('auto_print_ticket', isWanted), {
      failure: t('settings.caisse.errors.saveFailed'),
      log: 'Erreur sauvegarde auto_print_ticket:',
      // Goes by the value asked for, as isPrinting in this closure is still the one from before
      // the press. When switching on, isPrinting is false here while isWanted is true, which gives
      // the text for enabled.
      onDone: () =>
        showSuccess(
          t(
            isWanted
              ? 'settings.caisse.success.autoPrintEnabled'
              : 'settings.caisse.success.autoPrintDisabled',
          ),
        ),
    });

  // Shared by all four modals, whether or not something was saved.
  function close(): void {
    setOpened(null);
    readCodeLock();
  }

  // Each modal is mounted only while it is open, so its form starts from the stored settings at
  // every opening. The message dialog stands beside the modals and stays mounted when one of them
  // closes.
  return (
    <View style={[styles.page, { backgroundColor: colors.background }]}>
      <SettingsScreenHeader title={t('settings.caisse.title')} subtitle={t('settings.caisse.subtitle')} />
      <ScrollView contentContainerStyle={styles.sections}>
        <Card style={styles.card}>
          <ToggleRow
            icon="receipt-outline"
            title={t('settings.caisse.ticketAuto')}
            description={t('settings.caisse.ticketAutoDesc')}
            value={isPrinting}
            onChange={saveAutoPrintTicket}
          />
          <ButtonRow
            icon="print-outline"
            title={t('settings.caisse.printer')}
            description={t('settings.caisse.printerDesc')}
            value={printer?.libelle ?? t('settings.caisse.noPrinter')}
            onPress={() => setOpened('printer')}
          />
          <ButtonRow
            icon="document-text-outline"
            title={t('settings.caisse.headerConfig')}
            description={t('settings.caisse.headerConfigDesc')}
            onPress={() => setOpened('header')}
          />
          <ButtonRow
            icon="settings-outline"
            title={t('settings.caisse.generalSettings')}
            description={t('settings.caisse.generalSettingsDesc')}
            value={t('settings.caisse.codeAndCurrency', {
              code: isCodeLocked ? `${code} (${t('settings.caisse.cloudSuffix')})` : code,
              devise,
            })}
            onPress={() => setOpened('general')}
          />
          <ButtonRow
            icon="calendar-outline"
            title={t('settings.caisse.accountingDay')}
            description={t('settings.caisse.accountingDayDesc')}
            value={AccountingDayService.formatTime(hour, minute)}
            onPress={() => setOpened('day')}
          />
        </Card>
      </ScrollView>
      {opened === 'printer' ? <ImprimanteCaisseModal onClose={close} /> : null}
      {opened === 'header' ? <HeaderConfigurationModal onClose={close} messages={messages} /> : null}
      {opened === 'general' ? <GeneralSettingsModal onClose={close} codeCaisseLocked={isCodeLocked} /> : null}
      {opened === 'day' ? <AccountingDaySettingsModal onClose={close} messages={messages} /> : null}
      {messages.messageDialog}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  sections: { padding: spacing.md },
  card: { padding: 0, overflow: 'hidden' },
});
