import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { errorText } from '../data/errorText';
import { InitializationService } from '../data/InitializationService';
import { RealmService } from '../data/RealmService';
import { useTranslation } from '../i18n/useTranslation';
import { pinsOfManagers } from '../operators/pinsOfManagers';
import { QuilloraMark } from '../ui/brand/QuilloraMark';
import { Text } from '../ui/Text';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';
import { useMessageDialog } from '../ui/useMessageDialog';
import { useWindow } from '../ui/useWindow';
import { ChoiceCard } from './ChoiceCard';
import { ConfigurationService } from './import/ConfigurationService';
import { PinQuestion } from './PinQuestion';

const PAYS = [
  { pays: 'CH', nom: 'suisse', color: '#DA291C' },
  { pays: 'FR', nom: 'france', color: '#0055A4' },
] as const;

type Pays = (typeof PAYS)[number]['pays'];

type Props = {
  /** The register is set up. */
  onNavigateToCashier: () => void;
};

/** A new configuration would delete them, and the operators with them. */
const hasArticlesOrSales = () =>
  RealmService.getRealm().all('Article').exists() || InitializationService.isDeviseLocked();

/** The first screen of a register that nobody has set up. */
export function OnboardingScreen({ onNavigateToCashier }: Props) {
  const { colors, isDarkMode } = useTheme();
  const { t } = useTranslation();
  const { width, height } = useWindow();
  const { showMessage, messageDialog } = useMessageDialog();
  const [creating, setCreating] = useState<Pays | null>(null);
  /** Chosen by somebody who has yet to say who they are. */
  const [asking, setAsking] = useState<Pays | null>(null);
  const isLandscape = width > height;

  function choose(pays: Pays): void {
    if (pinsOfManagers().length > 0) setAsking(pays);
    else void create(pays);
  }

  async function create(pays: Pays, mayDelete = false): Promise<void> {
    setCreating(pays);
    try {
      if (!mayDelete && hasArticlesOrSales()) askToDelete(pays);
      else {
        await ConfigurationService.createNewConfiguration({ pays, deletesSales: mayDelete });
        onNavigateToCashier();
      }
    } catch (error) {
      tellFailure(errorText(error, t('onboarding.errors.configFailed')));
    }
    setCreating(null);
  }

  function askToDelete(pays: Pays): void {
    showMessage({
      title: t('common.warning'),
      message: t('onboarding.deletesData'),
      confirmText: t('common.delete'),
      confirmButtonStyle: 'destructive',
      onConfirm: () => create(pays, true),
    });
  }

  function tellFailure(message: string): void {
    showMessage({
      title: t('common.error'),
      message,
      icon: 'information-circle-outline',
      confirmText: t('common.ok'),
      showCancel: false,
    });
  }

  return (
    <View style={[styles.screen, { flexDirection: isLandscape ? 'row' : 'column' }]}>
      <View style={[styles.brand, { flex: isLandscape ? 40 : 28, backgroundColor: colors.background }]}>
        <QuilloraMark
          size={Math.round(isLandscape ? Math.min(0.22 * width, 260) : Math.min(0.3 * width, 0.14 * height))}
          color={isDarkMode ? colors.text : colors.primary}
        />
        <Text variant="h2">Quillora</Text>
      </View>
      <ScrollView
        style={{ flex: isLandscape ? 60 : 72, backgroundColor: colors.primary }}
        contentContainerStyle={styles.choice}
      >
        <Text variant="h1" role="heading" color="#FFFFFF">
          {t('onboarding.welcome')}
        </Text>
        <Text color="#FFFFFF" style={styles.question}>
          {t('onboarding.paysDevise.titre')}
        </Text>
        <View style={styles.cards}>
          {PAYS.map(({ pays, nom, color }) => (
            <ChoiceCard
              key={pays}
              icon="flag-outline"
              iconColor={color}
              title={creating === pays ? t('onboarding.creating') : t(`onboarding.paysDevise.${nom}.titre`)}
              subtitle={t(`onboarding.paysDevise.${nom}.soustitre`)}
              disabled={creating !== null}
              busy={creating === pays}
              onPress={() => choose(pays)}
            />
          ))}
        </View>
        <Text variant="bodySmall" color="#FFFFFF">
          {t('onboarding.paysDevise.avertissement')}
        </Text>
      </ScrollView>
      {asking ? (
        <PinQuestion
          onProven={() => {
            setAsking(null);
            void create(asking);
          }}
          onClose={() => setAsking(null)}
        />
      ) : null}
      {messageDialog}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  brand: { alignItems: 'center', justifyContent: 'center', gap: spacing.md, padding: spacing.md },
  choice: { flexGrow: 1, justifyContent: 'center', gap: spacing.lg, padding: spacing.xl },
  question: { fontSize: 20, lineHeight: 28 },
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
});
