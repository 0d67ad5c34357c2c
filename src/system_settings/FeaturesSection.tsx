/*
 * Shows the settings for optional register behaviour and stores each change as soon as it is made.
 * Values and save functions come together from useFeaturesSettings, so the component keeps no
 * state of its own and there is no separate save step. Two of the values, table management and
 * takeaway mode, also decide which of the other rows are rendered. The texts come from translation
 * keys, and SectionCard draws the frame around the rows.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { Select } from '../ui/Select';
import { spacing } from '../ui/theme/spacing';
import { RowLabel } from './rows/RowLabel';
import { TagPickerRow } from './rows/TagPickerRow';
import { ToggleRow } from './rows/ToggleRow';
import { SectionCard } from './SectionCard';
import { type CashDrawerMode, useFeaturesSettings } from './useFeaturesSettings';

/**
 * The values are strings because the current delay is compared with them as text. '10' becomes {
 * value: '10', label: '10s' }; a stored 10 reaches the Select as '10', and a choice goes back
 * through Number before it is saved. A delay outside this list, such as 7, has no entry here.
 */
const DELAYS = ['3', '5', '10', '15', '20', '30'].map((value) => ({ value, label: `${value}s` }));
/**
 * The order here is the order on screen. Each value is also the last part of a translation key, so
 * 'facultatif' is labelled by cashSession.settings.modes.facultatif, and a further mode needs its
 * text there too.
 */
const DRAWER_MODES: readonly CashDrawerMode[] = ['desactive', 'facultatif', 'obligatoire'];

/** What the register does beyond plain selling. */
export function FeaturesSection() {
  const { t } = useTranslation();
  const features = useFeaturesSettings();
  // Default order type and forced profile need takeaway mode; selecting dine-in for a table needs
  // table management as well. With takeaway on and tables off, the first two rows show and the
  // third doesn't. Hiding a row doesn't call that row's save function from here.
  const { tableManagementEnabled, takeawayModeEnabled } = features;
  return (
    <SectionCard title={t('settings.system.sections.features')}>
      <ToggleRow
        title={t('settings.system.tableManagement')}
        value={tableManagementEnabled}
        onChange={features.saveTableManagement}
      />
      <ToggleRow
        title={t('settings.system.takeawayMode')}
        value={takeawayModeEnabled}
        onChange={features.saveTakeawayMode}
      />
      {takeawayModeEnabled ? (
        <TagPickerRow
          title={t('settings.system.defaultOrderType.label')}
          description={t('settings.system.defaultOrderType.description')}
          options={[
            { value: 'dineIn', label: t('modals.cartActions.orderType.dineIn') },
            { value: 'takeAway', label: t('modals.cartActions.orderType.takeaway') },
          ]}
          value={features.defaultOrderType}
          onChange={features.saveDefaultOrderType}
        />
      ) : null}
      {takeawayModeEnabled && tableManagementEnabled ? (
        <ToggleRow
          title={t('settings.system.autoSelectDineInOnTable.label')}
          description={t('settings.system.autoSelectDineInOnTable.description')}
          value={features.autoSelectDineInOnTable}
          onChange={features.saveAutoSelectDineInOnTable}
        />
      ) : null}
      {takeawayModeEnabled ? (
        <ToggleRow
          title={t('settings.system.forceProfile.label')}
          description={t('settings.system.forceProfile.description')}
          value={features.forceProfileOnTicket}
          onChange={features.saveForceProfile}
        />
      ) : null}
      <ToggleRow
        title={t('settings.system.autoLogoutAfterTicket.label')}
        description={t('settings.system.autoLogoutAfterTicket.description')}
        value={features.autoLogoutAfterTicket}
        onChange={features.saveAutoLogoutAfterTicket}
      />
      <View style={styles.delay}>
        <RowLabel
          title={t('settings.system.autoFinalizeDelay.label')}
          description={t('settings.system.autoFinalizeDelay.description')}
          style={styles.label}
        />
        <Select
          aria-label={t('settings.system.autoFinalizeDelay.label')}
          placeholder="3s"
          options={DELAYS}
          value={String(features.autoFinalizeDelay)}
          onChange={(seconds) => features.saveAutoFinalizeDelay(Number(seconds))}
          style={styles.seconds}
        />
      </View>
      <ToggleRow
        title={t('settings.system.autoFinalizeKeepOpenOnChange.label')}
        description={t('settings.system.autoFinalizeKeepOpenOnChange.description')}
        value={features.autoFinalizeKeepOpenOnChange}
        onChange={features.saveAutoFinalizeKeepOpenOnChange}
      />
      <TagPickerRow
        title={t('cashSession.settings.mode')}
        description={t('cashSession.settings.modeDescription')}
        options={DRAWER_MODES.map((value) => ({ value, label: t(`cashSession.settings.modes.${value}`) }))}
        value={features.cashDrawerMode}
        onChange={features.changerCashDrawerMode}
      />
    </SectionCard>
  );
}

/**
 * The label takes the width that is left over, so the picker keeps its 92 whatever the length of
 * the translated text.
 */
const styles = StyleSheet.create({
  delay: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.snug,
  },
  label: { flex: 1 },
  seconds: { width: 92 },
});
