/*
 * Offers the ways to get a register going: start at once, make a new configuration, or load one.
 * What the register already holds decides which cards appear. A new configuration or a load first
 * passes the PIN question if managers have PINs; a new one then asks for the country, and for
 * permission if articles or sales would be lost. Starting and creating both end in the question
 * about the terminal, except on iOS, and then at the cashier. Failures are told in a message and
 * leave the user here.
 */
import { useState } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, View } from 'react-native';
import { errorText } from '../data/errorText';
import { hasArticlesOrSales } from '../data/hasArticlesOrSales';
import { useTranslation } from '../i18n/useTranslation';
import { PinQuestion } from '../operators/PinQuestion';
import { pinsOfManagers } from '../operators/pinsOfManagers';
import { UserInitializationService } from '../operators/UserInitializationService';
import { platform } from '../platform/platform';
import { QuilloraMark } from '../ui/brand/QuilloraMark';
import { Text } from '../ui/Text';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';
import { useMessageDialog } from '../ui/useMessageDialog';
import { useWindow } from '../ui/useWindow';
import { ChoiceCard } from './ChoiceCard';
import { ConfigurationService } from './import/ConfigurationService';
import { type Pays, PaysDeviseSelectionModal } from './PaysDeviseSelectionModal';
import { POSModelSelectionModal } from './POSModelSelectionModal';
import { useFirstRunOffer } from './useFirstRunOffer';

/** Below this height of the window everything gets smaller. */
const ROOMY = 700;

type Props = {
  /** The register is set up. */
  onNavigateToCashier?: () => void;
  /**
   * Called only after a manager's PIN where there are any; without this handler the card does
   * nothing further.
   */
  onNavigateToLoadConfig?: () => void;
};

/** The first screen of a register that nobody has set up: it begins empty, or with what was prepared or saved. */
export function OnboardingScreen({ onNavigateToCashier, onNavigateToLoadConfig }: Props) {
  const { colors, isDarkMode } = useTheme();
  const { t } = useTranslation();
  const { width, height } = useWindow();
  const { showMessage, messageDialog } = useMessageDialog();
  // Null while it is being found out, which shows a spinner and no cards. A synced catalogue
  // leaves only the start card, a register in use gets all three, and anything else gets the two
  // for new and load.
  const offer = useFirstRunOffer();
  const [isCreating, setIsCreating] = useState(false);
  // One value for both dialogs, so they can't be open together.
  const [opened, setOpened] = useState<'pays' | 'model' | null>(null);
  /** Where somebody wants to go who has yet to say who they are. */
  const [asking, setAsking] = useState<'new' | 'load' | null>(null);
  const isLandscape = width > height;
  // A window 699 high is compact, one of 700 is not.
  const isCompact = height < ROOMY;
  const isIos = platform.os === 'ios';

  // Goes on without asking who it is, so cards must call choose() instead; only that and a proven
  // PIN lead here.
  function enter(way: 'new' | 'load'): void {
    if (way === 'new') setOpened('pays');
    else onNavigateToLoadConfig?.();
  }

  function choose(way: 'new' | 'load'): void {
    // Read at each tap rather than once, so PINs that have come in since the last render count.
    // With none there is nobody who could prove themselves, and the way is open.
    if (pinsOfManagers().length > 0) setAsking(way);
    else enter(way);
  }

  /** A house may have its catalogue, and no staff yet. */
  function begin(): void {
    // The manager comes first: if that throws, the cashier isn't reached and the message is shown
    // here.
    try {
      UserInitializationService.createFirstManager();
      startCashier();
    } catch (error) {
      tellFailure(errorText(error, t('onboarding.errors.configFailed')));
    }
  }

  /** The last question, on machines that may have a printer inside. */
  function startCashier(): void {
    if (isIos) onNavigateToCashier?.();
    else setOpened('model');
  }

  // Serves both an answer and a closed dialog, so the question about the terminal can be skipped
  // without getting stuck.
  function leave(): void {
    setOpened(null);
    onNavigateToCashier?.();
  }

  // Runs up to twice for one choice. With sales present, the first call has mayDelete false and
  // only asks; nothing is written. Confirming calls it again with true, which skips the check and
  // passes the permission on as deletesSales.
  async function create(pays: Pays, mayDelete = false): Promise<void> {
    setOpened(null);
    setIsCreating(true);
    try {
      if (!mayDelete && hasArticlesOrSales()) askToDelete(pays);
      else {
        // Awaited, so that the next question opens only once the configuration is stored, and a
        // rejection ends in the catch below.
        await ConfigurationService.createNewConfiguration({ pays, deletesSales: mayDelete });
        startCashier();
      }
    } catch (error) {
      tellFailure(errorText(error, t('onboarding.errors.configFailed')));
    }
    // Reached after a failure and after asking for permission as well, because the catch doesn't
    // throw again. The cards are therefore usable if the user cancels.
    setIsCreating(false);
  }

  function askToDelete(pays: Pays): void {
    showMessage({
      title: t('common.warning'),
      message: t('onboarding.deletesData'),
      confirmText: t('common.delete'),
      confirmButtonStyle: 'destructive',
      // Begins afresh, as the call that asked doesn't wait for the answer and has already ended.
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

  // Spread first into every card, so a prop written after it wins. The start card uses this to
  // take a whole line when the two others follow.
  const card = { iconColor: colors.primary, isCompact, isStacked: !isLandscape };
  const isSynced = offer === 'bo_sync_catalog';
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
        contentContainerStyle={[styles.choice, isCompact && styles.compactChoice]}
      >
        <Text variant={isCompact ? 'h2' : 'h1'} role="heading" color="#FFFFFF">
          {t('onboarding.welcome')}
        </Text>
        <Text color="#FFFFFF" style={!isCompact && styles.question}>
          {offer === null
            ? t('onboarding.preparing')
            : isSynced
              ? t(isIos ? 'onboarding.syncedCatalogMessageIos' : 'onboarding.syncedCatalogMessage')
              : t('onboarding.chooseMethod')}
        </Text>
        {offer === null ? <ActivityIndicator size="large" color="#FFFFFF" /> : null}
        <View style={styles.cards}>
          {isSynced || offer === 'in_use' ? (
            <ChoiceCard
              {...card}
              icon="storefront-outline"
              title={t('onboarding.startCashier')}
              subtitle={isIos ? undefined : t('onboarding.startCashierHint')}
              single={isSynced}
              // Before the two others, whatever the window's shape.
              isStacked={!isSynced || !isLandscape}
              disabled={isCreating}
              onPress={begin}
            />
          ) : null}
          {offer !== null && !isSynced ? (
            <>
              <ChoiceCard
                {...card}
                icon="add-circle-outline"
                title={t(isCreating ? 'onboarding.creating' : 'onboarding.new')}
                subtitle={t(isCreating ? 'onboarding.creatingHint' : 'onboarding.newHint')}
                disabled={isCreating}
                busy={isCreating}
                onPress={() => choose('new')}
              />
              <ChoiceCard
                {...card}
                icon="cloud-download-outline"
                title={t('onboarding.load')}
                subtitle={t('onboarding.loadHint')}
                disabled={isCreating}
                onPress={() => choose('load')}
              />
            </>
          ) : null}
        </View>
      </ScrollView>
      {asking ? (
        <PinQuestion
          reason={t('onboarding.managerPinReason')}
          onProven={() => {
            // The value survives this reset: the handler still sees the state of its own render,
            // so the next line enters the way that was asked for.
            setAsking(null);
            enter(asking);
          }}
          onClose={() => setAsking(null)}
        />
      ) : null}
      {opened === 'pays' ? <PaysDeviseSelectionModal onComplete={(pays) => void create(pays)} /> : null}
      {opened === 'model' ? <POSModelSelectionModal onComplete={leave} onClose={leave} /> : null}
      {messageDialog}
    </View>
  );
}

/**
 * The cards wrap, which lets a card that asks for the full width push the others onto the next
 * line.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  brand: { alignItems: 'center', justifyContent: 'center', gap: spacing.md, padding: spacing.md },
  choice: { flexGrow: 1, justifyContent: 'center', gap: spacing.lg, padding: spacing.xl },
  compactChoice: { gap: spacing.md, padding: spacing.lg },
  question: { fontSize: 20, lineHeight: 28 },
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
});
