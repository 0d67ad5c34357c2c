/*
 * Offers the language and the light or dark mode in one settings card. A chosen language goes
 * through choose, which fixes it or hands the decision back to the device, waits for the change
 * and then confirms it with a toast. The mode is picked from two tiles, each a small picture of a
 * screen in that mode. No copy of either setting is kept here: useLanguage and useTheme supply the
 * values and the functions that change them.
 */
import { StyleSheet, View } from 'react-native';
import { i18n } from '../i18n/i18n';
import { useTranslation } from '../i18n/useTranslation';
import { useLanguage } from '../ui/language/useLanguage';
import { Select } from '../ui/Select';
import { Text } from '../ui/Text';
import { colors as palettes } from '../ui/theme/colors';
import { corners } from '../ui/theme/corners';
import { kanitHeroLabelStyle } from '../ui/theme/kanitHeroLabelStyle';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';
import { useToast } from '../ui/toasts/useToast';
import { PictureTile } from './PictureTile';
import { SectionCard } from './SectionCard';

/** Each language calls itself by its own name, whatever the register speaks now. */
const LANGUAGE_CHOICES = [
  { value: 'auto', label: '🌐 Langue système' },
  { value: 'fr', label: '🇫🇷 Français' },
  { value: 'en', label: '🇬🇧 English' },
  { value: 'de', label: '🇩🇪 Deutsch' },
  { value: 'it', label: '🇮🇹 Italiano' },
] as const;

/**
 * Taken from the list, so a language added there becomes a valid choice without a second edit.
 * This needs the "as const" above, without which the type would be plain string.
 */
type Choice = (typeof LANGUAGE_CHOICES)[number]['value'];

/** The register's language, and whether it is light or dark. */
export function AppearanceSection() {
  const { t } = useTranslation();
  const { language, isAutoLanguage, setLanguage, resetToDeviceLanguage } = useLanguage();
  const { showSuccess } = useToast();

  async function choose(choice: Choice): Promise<void> {
    // Picking the fixed language that is already in force does nothing. While the device is
    // followed it is a change all the same: with 'fr' detected, choosing 'fr' pins it.
    if (choice === 'auto') {
      await resetToDeviceLanguage();
      // The texts of the new language, not those of the screen as it was.
      showSuccess(i18n.t('settings.language.autoDetect'));
    } else if (choice !== language || isAutoLanguage) {
      await setLanguage(choice);
      const { label } = LANGUAGE_CHOICES.find(({ value }) => value === choice)!;
      // Cuts the flag and the space after it, so '🇩🇪 Deutsch' is announced as 'Deutsch'.
      showSuccess(i18n.t('settings.language.changeSuccess', { language: label.replace(/^\S+ /, '') }));
    }
  }

  return (
    <SectionCard title={t('settings.system.sections.appearance')}>
      <View style={styles.block}>
        <Select
          label={t('settings.language.title')}
          placeholder={t('settings.language.title')}
          options={LANGUAGE_CHOICES}
          value={isAutoLanguage ? 'auto' : language}
          onChange={choose}
        />
      </View>
      <View style={styles.block}>
        <Text variant="bodySmall" style={kanitHeroLabelStyle}>
          {t('settings.system.sections.appearance')}
        </Text>
        <View role="radiogroup" aria-label={t('settings.system.sections.appearance')} style={styles.tiles}>
          <ModeTile mode="light" label={t('settings.system.theme.light')} />
          <ModeTile mode="dark" label={t('settings.system.theme.dark')} />
        </View>
      </View>
    </SectionCard>
  );
}

type Props = { mode: keyof typeof palettes; label: string };

/** Shows a mode in miniature, and switches to it. */
function ModeTile({ mode, label }: Props) {
  // toggleTheme is given no target mode, so it leads to this tile's mode only when the other one
  // is on. isCurrent tells PictureTile which case holds: for the light tile in light mode, false
  // === false gives true.
  const { colors, isDarkMode, toggleTheme } = useTheme();
  // Colors of the tile's own mode, so the light tile looks light even while the register is dark.
  // Only the bar takes its color from the theme in use.
  const { background, surface, border } = palettes[mode];
  return (
    <PictureTile
      label={label}
      isCurrent={(mode === 'dark') === isDarkMode}
      onChoose={() => void toggleTheme()}
    >
      <View style={[styles.screen, { backgroundColor: background, borderColor: border }]}>
        <View style={[styles.panel, { backgroundColor: surface }]}>
          <View style={[styles.bar, { backgroundColor: colors.primary }]} />
        </View>
      </View>
    </PictureTile>
  );
}

/**
 * The hidden overflow of the panel clips the bar at its lower edge to the rounded corners.
 */
const styles = StyleSheet.create({
  block: { gap: spacing.sm, padding: spacing.md },
  tiles: { flexDirection: 'row', gap: spacing.snug },
  screen: {
    height: 88,
    borderRadius: corners.control,
    borderWidth: 1,
    padding: spacing.snug,
    justifyContent: 'flex-end',
  },
  panel: { height: 52, borderRadius: corners.control, overflow: 'hidden', justifyContent: 'flex-end' },
  bar: { height: 6 },
});
