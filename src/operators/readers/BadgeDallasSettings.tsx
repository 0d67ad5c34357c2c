/*
 * Shows the switch and the two tokens of the badge reader, and saves each of them on its own.
 * Typing fills a local draft in capitals; leaving the field checks the draft and saves it, or
 * drops it with an error. Each save hands over to the arming of the reader, and the closing
 * message tells whether the reader ended up as the switch asks.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { saveRealmConfig } from '../../data/saveRealmConfig';
import { useIsOn } from '../../data/settings/useIsOn';
import { useSetting } from '../../data/settings/useSetting';
import { useTranslation } from '../../i18n/useTranslation';
import { SwitchRow } from '../../ui/SwitchRow';
import { SettingsScreenHeader } from '../../ui/settings/SettingsScreenHeader';
import type { SubPageProps } from '../../ui/settings/SubPageProps';
import { Text } from '../../ui/Text';
import { TextField } from '../../ui/TextField';
import { TitledCard } from '../../ui/TitledCard';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useToast } from '../../ui/toasts/useToast';
import { useChange } from '../../ui/useChange';
import { DallasBadgeService } from './DallasBadgeService';

type Token = 'dallas_badge_prefix' | 'dallas_badge_off_token';

/**
 * Can be taken off the service because it is a plain function that doesn't use this.
 */
const { isValidToken } = DallasBadgeService;

/** How the reader of the operators' badges types, and whether anybody listens to it. */
export function BadgeDallasSettings({ onNavigateBack, breadcrumb }: SubPageProps) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { showError, showSuccess } = useToast();
  const { change } = useChange();
  const isEnabled = useIsOn('dallas_badge_enabled');
  const stored: Record<Token, string> = {
    dallas_badge_prefix: useSetting('dallas_badge_prefix'),
    dallas_badge_off_token: useSetting('dallas_badge_off_token'),
  };
  // Holds a token only from the first keystroke until its field is left. Until then the draft
  // covers the stored value in shown, in the hint as well as in the field.
  const [typed, setTyped] = useState<Partial<Record<Token, string>>>({});
  const shown = { ...stored, ...typed };

  /** The reader follows at once. */
  async function arm(isExpected: boolean): Promise<void> {
    // Being disarmed is a success when the switch was turned off: init then answers false,
    // isExpected is false, and the saved message appears. With the switch on, the same false means
    // that the arming failed.
    if ((await DallasBadgeService.init()) === isExpected) showSuccess(t('settings.badgeDallas.saved'));
    else showError(t('settings.badgeDallas.rearmFailed'));
  }

  // The arming waits for onDone because init reads the settings anew: begun beside the save, it
  // could still arm the reader with the former prefix.
  const save = (cle: Token | 'dallas_badge_enabled', valeur: string | boolean, isExpected: boolean) =>
    change(() => saveRealmConfig(cle, valeur), {
      failure: t('settings.afficheurSettings.toast.saveFailed'),
      log: 'Erreur lors de la sauvegarde du réglage du badge:',
      onDone: () => void arm(isExpected),
    });

  function take(cle: Token): void {
    // Takes the draft out, whether it is valid or not. A field that was entered and left untouched
    // has none, so its stored token is saved again.
    const { [cle]: token = stored[cle], ...others } = typed;
    setTyped(others);
    // A token doesn't move the switch, so the reader is expected to answer as the switch stands
    // now.
    if (isValidToken(token)) void save(cle, token, isEnabled);
    else showError(t('settings.badgeDallas.invalidToken'));
  }

  // Called as a function rather than rendered as a component: a component defined in here would be
  // a new type at each render, and its input would be remounted and lose the focus while somebody
  // types.
  const field = (cle: Token, label: string) => (
    <TextField
      label={label}
      maxLength={8}
      autoCapitalize="characters"
      spellCheck={false}
      value={shown[cle]}
      onChangeText={(text) => setTyped({ ...typed, [cle]: text.toUpperCase() })}
      onBlur={() => take(cle)}
    />
  );
  return (
    <View style={[styles.page, { backgroundColor: colors.background }]}>
      <SettingsScreenHeader
        title={t('settings.badgeDallas.title')}
        subtitle={t('settings.badgeDallas.subtitle')}
        breadcrumb={breadcrumb}
        showBackButton
        onBack={onNavigateBack}
      />
      <ScrollView contentContainerStyle={styles.cards}>
        <TitledCard title={t('settings.badgeDallas.title')}>
          <SwitchRow
            label={t('settings.badgeDallas.enable')}
            description={t('settings.badgeDallas.enableHint')}
            value={isEnabled}
            onValueChange={(on) => void save('dallas_badge_enabled', on, on)}
          />
          {field('dallas_badge_prefix', t('settings.badgeDallas.prefix'))}
          {field('dallas_badge_off_token', t('settings.badgeDallas.offToken'))}
          <Text variant="hint" color={colors.textSecondary}>
            {t('settings.badgeDallas.tokenHint')}
          </Text>
          <Text variant="hint" color={colors.textSecondary}>
            {t('settings.badgeDallas.readerHint', {
              prefix: shown.dallas_badge_prefix,
              off: shown.dallas_badge_off_token,
            })}
          </Text>
        </TitledCard>
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  cards: { padding: spacing.md, width: '100%', maxWidth: 720 },
});
