/*
 * Draws the settings page on which the register's customer display is chosen, set up and tried
 * out. Changes of type, port, speed and the two lines go through `change`, which shows them at
 * once and stores them either immediately or after a pause. The form's type then decides which
 * cards appear: the port for VFD, the appearance for LCD, the lines and the test button for both.
 * The appearance card stores its own settings, outside this form. A lock from the display content
 * service disables the lines and the appearance, but not the type, the port or the test.
 */
import { useEffect, useState, useSyncExternalStore } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { Select } from '../../ui/Select';
import { SettingsScreenHeader } from '../../ui/settings/SettingsScreenHeader';
import type { SubPageProps } from '../../ui/settings/SubPageProps';
import { Text } from '../../ui/Text';
import { TextField } from '../../ui/TextField';
import { TitledCard } from '../../ui/TitledCard';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import {
  CustomerDisplayContentService,
  reglagesAfficheurVerrouilles,
} from '../CustomerDisplayContentService';
import { CustomerScreenBridge } from '../CustomerScreenBridge';
import { AFFICHEUR_TYPE, showsAppearance, showsComSection, showsMessages } from './AFFICHEUR_TYPE';
import { AppearanceCard } from './AppearanceCard';
import type { AfficheurForm } from './afficheurForm';
import { BandeauVerrouBo } from './BandeauVerrouBo';
import { PortCard } from './PortCard';
import { useAfficheurForm } from './useAfficheurForm';
import { useDisplayTest } from './useDisplayTest';

/**
 * The order of the choices in the list.
 */
const TYPES = [AFFICHEUR_TYPE.NONE, AFFICHEUR_TYPE.VFD, AFFICHEUR_TYPE.LCD] as const;
/**
 * The last part of each type's translation key: 'VFD' gets its label from
 * `settings.afficheurSettings.type.vfd`. A new type needs an entry here and a text under that key.
 */
const NAMES = { NONE: 'none', VFD: 'vfd', LCD: 'lcd' } as const;

/** A second screen works whatever is chosen. */
function hintOf(type: AfficheurForm['type'], hasScreen: boolean) {
  // The serial display doesn't depend on a second screen, so `hasScreen` plays no part in its
  // hint.
  if (type === 'VFD') return 'settings.afficheurSettings.type.hintVfd' as const;
  if (type === 'NONE')
    return `settings.afficheurSettings.type.${hasScreen ? 'hintNoPort' : 'hintNone'}` as const;
  // LCD without a second screen shows the same text that the display test gives as its error, so
  // the problem is visible before anybody presses the button.
  return hasScreen
    ? ('settings.afficheurSettings.type.hintLcd' as const)
    : ('settings.afficheurSettings.toast.noSecondaryDisplayError' as const);
}

/**
 * Serves as the snapshot for useSyncExternalStore, which compares results by identity. It returns
 * a plain boolean, so a new content object with the same lock state causes no new render.
 */
const isLockedNow = () => reglagesAfficheurVerrouilles(CustomerDisplayContentService.getContenu());

/** Which display faces the customer, and what it says while nothing is sold. */
export function AfficheurSettings({ onNavigateBack, breadcrumb }: SubPageProps) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { form, change } = useAfficheurForm();
  // The test gets the form as it is on the page, so it also tries lines that still wait to be
  // stored.
  const { test, isTesting } = useDisplayTest(form);
  // A lock that comes or goes while the page is open takes effect without leaving it, as the
  // component is subscribed to the content.
  const isLocked = useSyncExternalStore(CustomerDisplayContentService.subscribe, isLockedNow);
  const { type } = form;
  const hasScreen = useSecondScreen();
  // Choosing NONE passes on the old `modele`: going from LCD to NONE keeps 'LCD' as the remembered
  // model, while going to VFD sets both fields to 'VFD'. The type is stored at once through the
  // second argument `true`; the two lines leave it out, so that typing isn't stored letter by
  // letter.
  return (
    <View style={[styles.page, { backgroundColor: colors.background }]}>
      <SettingsScreenHeader
        title={t('settings.afficheurSettings.title')}
        breadcrumb={breadcrumb}
        showBackButton
        onBack={onNavigateBack}
      />
      <ScrollView contentContainerStyle={styles.cards}>
        <TitledCard title={t('settings.afficheurSettings.type.label')}>
          <Select
            aria-label={t('settings.afficheurSettings.type.label')}
            placeholder={t('settings.afficheurSettings.type.placeholder')}
            options={TYPES.map((value) => ({
              value,
              label: t(`settings.afficheurSettings.type.${NAMES[value]}`),
            }))}
            value={type}
            onChange={(chosen) =>
              change({ type: chosen, modele: chosen === 'NONE' ? form.modele : chosen }, true)
            }
          />
          <Text variant="hint" color={colors.textSecondary}>
            {/* Nothing is said of a screen before it was looked for. */}
            {hasScreen === null ? ' ' : t(hintOf(type, hasScreen))}
          </Text>
        </TitledCard>
        {showsComSection(type) ? <PortCard form={form} onChange={change} /> : null}
        {showsMessages(type) ? (
          <TitledCard title={t('settings.afficheurSettings.messages.title')}>
            {isLocked ? <BandeauVerrouBo explains /> : null}
            {(['ligne1', 'ligne2'] as const).map((ligne, at) => (
              <TextField
                key={ligne}
                label={t(`settings.afficheurSettings.messages.line${at === 0 ? 1 : 2}Label`)}
                placeholder={t(`settings.afficheurSettings.messages.line${at === 0 ? 1 : 2}Placeholder`)}
                maxLength={40}
                spellCheck={false}
                disabled={isLocked}
                value={form[ligne]}
                onChangeText={(text) => change({ [ligne]: text })}
              />
            ))}
          </TitledCard>
        ) : null}
        {showsAppearance(type) ? <AppearanceCard isLocked={isLocked} /> : null}
        {showsMessages(type) ? (
          <Button
            title={t('settings.afficheurSettings.actions.test')}
            icon="tv-outline"
            disabled={isTesting}
            onPress={test}
          />
        ) : null}
      </ScrollView>
    </View>
  );
}

/**
 * The time between two searches for the second screen, in milliseconds.
 */
const AGAIN_MS = 3000;

/** Whether this machine has a screen that faces the guest, as it comes and goes; null until that is known. */
function useSecondScreen(): boolean | null {
  // Null differs from false: as long as it is null the page shows a blank in place of the hint, so
  // it never claims too early that no screen is there.
  const [isThere, setIsThere] = useState<boolean | null>(null);
  // Looks once on mounting and then every three seconds until the page closes. The empty
  // dependency list keeps it to one interval for each mounted page.
  useEffect(() => {
    let isOver = false;
    async function look(): Promise<void> {
      const found = await CustomerScreenBridge.isAvailable();
      // An answer may arrive after the page has closed, as clearing the interval doesn't stop a
      // search already under way. The flag drops such an answer.
      if (!isOver) setIsThere(found);
    }
    // The interval first fires after three seconds, so without this call the hint would stay blank
    // that long.
    void look();
    const timer = setInterval(look, AGAIN_MS);
    return () => {
      isOver = true;
      clearInterval(timer);
    };
  }, []);
  return isThere;
}

/**
 * On a wide window the cards stop growing at 720; below that they take the full width.
 */
const styles = StyleSheet.create({
  page: { flex: 1 },
  cards: { gap: spacing.snug, padding: spacing.md, width: '100%', maxWidth: 720 },
});
