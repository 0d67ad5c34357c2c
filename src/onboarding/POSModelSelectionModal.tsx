/*
 * Shows a dialog with a card for each entry of MODELS and prepares the built-in printer and
 * customer display of the one that is tapped. A tap goes to choose, which hands the entry to
 * setUp, warns when the printer is missing, waits briefly and then reports the model through
 * onComplete. While that runs, a loading indicator replaces the cards and closing is switched off,
 * so nobody leaves a set-up halfway. On iOS nothing is rendered.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AfficheurService } from '../customer_display/AfficheurService';
import { useTranslation } from '../i18n/useTranslation';
import { platform } from '../platform/platform';
import { wait } from '../platform/time/wait';
import { ImprimanteIntegreeService } from '../printing/ImprimanteIntegreeService';
import { QUILLORA_BLUE } from '../ui/brand/QUILLORA_BLUE';
import { QuilloraMark } from '../ui/brand/QuilloraMark';
import { SUNMI_ORANGE } from '../ui/brand/SUNMI_ORANGE';
import { SunmiWordmark } from '../ui/brand/SunmiWordmark';
import { Dialog } from '../ui/Dialog';
import { Icon } from '../ui/Icon';
import { LoadingIndicator } from '../ui/LoadingIndicator';
import { Text } from '../ui/Text';
import { inkOnTint } from '../ui/theme/inkOnTint';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';
import { useToast } from '../ui/toasts/useToast';
import { useOneAtATime } from '../ui/useOneAtATime';
import { OptionCard } from './OptionCard';

/** What a terminal's display is called; a machine without a name has neither printer nor display inside. */
const MODELS = [
  { model: 'K9_LITE', text: 'k9lite', afficheur: 'Afficheur Client Quillora' },
  { model: 'SUNMI', text: 'sunmi', afficheur: 'Afficheur Client Sunmi' },
  { model: 'AUTRES', text: 'autres', afficheur: null },
] as const;

type ModelOption = (typeof MODELS)[number];
export type PosModel = ModelOption['model'];

/** So long the operator can read what is being done. */
const SHOWN_MS = 500;

/** False when this machine lacks the printer of the chosen model. */
async function setUp({ model, afficheur }: ModelOption): Promise<boolean> {
  // AUTRES ends here. Its true means that there is nothing to warn about, not that a printer was
  // found.
  if (!afficheur) return true;
  const hasPrinter = await ImprimanteIntegreeService._materielCorrespond(model);
  // Skipped when the hardware doesn't match, so the built-in printer isn't asked for on a machine
  // without one.
  if (hasPrinter) await ImprimanteIntegreeService.ensureImprimanteIntegree(model);
  // Reached with or without the printer: a false result still leaves the display created.
  AfficheurService.createAfficheur({
    nom: afficheur,
    modele: 'LCD',
    baudRate: 9600,
    isActif: true,
    messageBienvenue: 'Bienvenue !',
  });
  return hasPrinter;
}

type Props = {
  /** No model was chosen. */
  onClose: () => void;
  /** The printer and the display inside the chosen model are set up. */
  onComplete?: (model: PosModel) => void;
};

/** Asks which terminal this is, and sets up what is built into it. */
export function POSModelSelectionModal({ onClose, onComplete }: Props) {
  const theme = useTheme();
  const { colors } = theme;
  const { t } = useTranslation();
  const { showWarning } = useToast();
  const { isRunning, run } = useOneAtATime();
  // Outlives the run: after a failed set-up the cards come back with the tapped one still marked.
  const [selected, setSelected] = useState<PosModel | null>(null);
  // Has to stay below the hooks, since React needs the same hooks in the same order on each
  // render. Here onComplete is never called either.
  if (platform.os === 'ios') return null;

  const choose = (option: ModelOption) =>
    run(async () => {
      setSelected(option.model);
      try {
        // A missing printer is no failure: the operator is warned and the run still reaches
        // onComplete.
        if (!(await setUp(option))) showWarning(t('posModelSelection.noPrinter'));
        await wait(SHOWN_MS);
        onComplete?.(option.model);
      } catch (error) {
        // After an error neither callback is called. The dialog stays open and shows the cards
        // again, so a model can be chosen once more.
        console.error('❌ Erreur lors de la configuration:', error);
      }
    });

  // Looked up by option.model when the cards are drawn, so a new entry in MODELS needs its badge
  // here as well.
  const badges = {
    K9_LITE: { badge: <QuilloraMark size={28} />, badgeColor: QUILLORA_BLUE },
    SUNMI: { badge: <SunmiWordmark width={40} />, badgeColor: SUNMI_ORANGE },
    AUTRES: {
      badge: (
        <Icon
          name="hardware-chip-outline"
          size={28}
          color={selected === 'AUTRES' ? inkOnTint(theme) : colors.text}
        />
      ),
      badgeColor: colors.surfaceVariant,
    },
  };
  return (
    <Dialog
      visible
      title={t('posModelSelection.dialogTitle')}
      width={440}
      share={0.92}
      showCloseButton={!isRunning}
      closeLabel={t('posModelSelection.close')}
      onClose={isRunning ? undefined : onClose}
    >
      {isRunning ? (
        <View style={styles.busy}>
          <LoadingIndicator label={t('posModelSelection.configuring')} />
        </View>
      ) : (
        <View style={styles.content}>
          <Text variant="title">{t('posModelSelection.title')}</Text>
          <Text variant="bodySmall" color={colors.textSecondary}>
            {t('posModelSelection.subtitle')}
          </Text>
          {MODELS.map((option) => (
            <OptionCard
              key={option.model}
              {...badges[option.model]}
              title={t(`posModelSelection.options.${option.text}.title`)}
              description={t(`posModelSelection.options.${option.text}.description`)}
              isSelected={selected === option.model}
              onPress={() => void choose(option)}
            />
          ))}
        </View>
      )}
    </Dialog>
  );
}

const styles = StyleSheet.create({
  content: { gap: spacing.snug },
  busy: { minHeight: 160, justifyContent: 'center' },
});
