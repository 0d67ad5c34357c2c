/*
 * Lists what a search for the capabilities of this machine has found, beside the current status of
 * the customer display. The search runs on mounting and again at each rescan, and the rows are
 * built from its last result. On a paired machine a rescan also declares the capabilities, and a
 * toast says whether that worked. The display's status comes through a subscription of its own, so
 * it can change without a rescan.
 */
import { useCallback, useEffect, useState, useSyncExternalStore } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { SorvakCloudService } from '../cloud/SorvakCloudService';
import { CustomerDisplaySenderService } from '../customer_display/CustomerDisplaySenderService';
import { useTranslation } from '../i18n/useTranslation';
import { DeviceCapabilitiesService } from '../printing/DeviceCapabilitiesService';
import { Button } from '../ui/Button';
import { SettingsList } from '../ui/settings/SettingsList';
import { SettingsScreenHeader } from '../ui/settings/SettingsScreenHeader';
import { Text } from '../ui/Text';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';
import { useToast } from '../ui/toasts/useToast';
import { useOneAtATime } from '../ui/useOneAtATime';

const { collectCapabilities, declareCapabilities } = DeviceCapabilitiesService;
/**
 * Taken off the service once, outside the component, so subscribe stays the same function at every
 * render; useSyncExternalStore would subscribe anew whenever it changed.
 */
const { subscribe, getStatus } = CustomerDisplaySenderService;

type Capabilities = Awaited<ReturnType<typeof collectCapabilities>>;

/** What hangs on this machine, and a way to look anew; a back office is told. */
export function CetAppareilSettings() {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { showSuccess, showError } = useToast();
  const { isRunning, run } = useOneAtATime();
  const display = useSyncExternalStore(subscribe, getStatus);
  /** Undefined until it was looked for, null when that failed. */
  const [found, setFound] = useState<Capabilities | null>();

  // A failed search is logged and becomes null instead of rejecting, so a rescan goes on after it.
  // The empty dependency list keeps look the same function between renders; otherwise the effect
  // below would search again after every result.
  const look = useCallback(async () => {
    const capabilities = await collectCapabilities().catch((error) => {
      console.error('[Cet appareil] capacites:', error);
      return null;
    });
    setFound(capabilities);
  }, []);
  // void drops the promise, because an effect may return nothing but a cleanup function.
  useEffect(() => void look(), [look]);

  const rescan = () =>
    run(async () => {
      await look();
      // The rows already show the new result by now. Without a pairing the rescan ends here, with
      // no toast.
      if (!(await SorvakCloudService.isPaired())) return;
      if ((await declareCapabilities()).ok) showSuccess(t('settings.cetAppareil.rescanDone'));
      else showError(t('settings.cetAppareil.rescanError'));
    });

  // Shows '…' until the first search has ended. After that an absent value gives the text for
  // none, as does an empty one: no ports join to '', which || catches and ?? would let through.
  // After a failure found is null, so the rows that pass through here say none as well.
  const shown = (value: string | null | undefined) =>
    found === undefined ? '…' : value || t('settings.cetAppareil.none');
  // The labels also serve as React keys below, so no two of them may be translated alike. The
  // display's row bypasses shown, as its status does not wait for the search.
  const rows = [
    [t('settings.cetAppareil.deviceCode'), shown(found?.device_code)],
    [t('settings.cetAppareil.ports'), shown(found?.available_ports.join(', '))],
    [t('settings.cetAppareil.builtinPrinters'), shown(found?.internal_printers.join(', '))],
    [t('settings.cetAppareil.platform'), shown(found?.platform)],
    [t('settings.cetAppareil.customerDisplay'), t(DISPLAY_TEXTS[display])],
    [t('settings.cetAppareil.assignment'), shown(found?.assigned_config)],
    [t('settings.cetAppareil.appVersion'), shown(found?.app_version)],
  ] as const;
  return (
    <View style={[styles.page, { backgroundColor: colors.background }]}>
      <SettingsScreenHeader
        title={t('settings.cetAppareil.title')}
        subtitle={t('settings.cetAppareil.subtitle')}
      />
      <ScrollView contentContainerStyle={styles.content}>
        <SettingsList>
          {rows.map(([label, value]) => (
            <View key={label} style={styles.row}>
              <Text variant="hint" color={colors.textSecondary}>
                {label}
              </Text>
              <Text selectable>{value}</Text>
            </View>
          ))}
        </SettingsList>
        <Button
          size="lg"
          icon="refresh-outline"
          title={t('settings.cetAppareil.rescan')}
          loading={isRunning}
          onPress={() => void rescan()}
        />
      </ScrollView>
    </View>
  );
}

/**
 * Gives a translation key for each status of the display. It may stand below the component because
 * it is read only at render, when the module has long been loaded.
 */
const DISPLAY_TEXTS = {
  non_configure: 'settings.cetAppareil.customerDisplayNone',
  recherche: 'settings.cetAppareil.customerDisplaySearching',
  connecte: 'settings.cetAppareil.customerDisplayConnected',
} as const;

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { gap: spacing.md, padding: spacing.md, width: '100%', maxWidth: 720 },
  row: { gap: spacing.xs, paddingHorizontal: spacing.md, paddingVertical: spacing.snug },
});
