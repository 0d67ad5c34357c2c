import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { Notice } from '../ui/Notice';
import { SettingsScreenHeader } from '../ui/settings/SettingsScreenHeader';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';
import { AppearanceSection } from './AppearanceSection';

/** What concerns the register as a whole. */
export function SystemeSettings() {
  const { colors } = useTheme();
  const { t } = useTranslation();
  return (
    <View style={[styles.page, { backgroundColor: colors.background }]}>
      <SettingsScreenHeader title={t('settings.system.title')} subtitle={t('settings.system.subtitle')} />
      <ScrollView contentContainerStyle={styles.sections}>
        <AppearanceSection />
        <Notice text={t('app.notYet.settings')} />
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  sections: { gap: spacing.snug, padding: spacing.md },
});
