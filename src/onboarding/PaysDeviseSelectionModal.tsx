/*
 * Asks for one of the countries in PAYS and passes its code to onComplete. The close button, the
 * backdrop and close requests are all switched off, so tapping a card is the way on. The tap
 * stores the country, which puts a spinner in place of the cards, and the caller gets the code
 * after a short wait. Nothing is saved here.
 */
import { useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { wait } from '../platform/time/wait';
import { Dialog } from '../ui/Dialog';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';
import { OptionCard } from './OptionCard';

/**
 * The code in pays is what the caller receives; nom only picks the translated texts, so a new
 * country needs its titre and soustitre too.
 */
const PAYS = [
  { pays: 'CH', nom: 'suisse', accentColor: '#DA291C' },
  { pays: 'FR', nom: 'france', accentColor: '#0055A4' },
] as const;

export type Pays = (typeof PAYS)[number]['pays'];

/** So long the chosen country shows before the dialog goes on. */
const SHOWN_MS = 300;

type Props = { onComplete: (pays: Pays) => void };

/** Asks where the register stands, which decides its currency and VAT. The only way out is an answer. */
export function PaysDeviseSelectionModal({ onComplete }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // Isn't set back to null: the spinner stays until the caller takes the dialog away.
  const [chosen, setChosen] = useState<Pays | null>(null);

  async function choose(pays: Pays): Promise<void> {
    // Comes before the wait, so the cards are gone and no second country can be tapped meanwhile.
    setChosen(pays);
    await wait(SHOWN_MS);
    onComplete(pays);
  }

  return (
    <Dialog
      visible
      title={t('onboarding.paysDevise.titre')}
      width={440}
      share={0.92}
      showCloseButton={false}
      closeOnBackdrop={false}
      closeOnRequest={false}
    >
      {chosen ? (
        <ActivityIndicator size="large" color={colors.primary} style={styles.busy} />
      ) : (
        <View style={styles.content}>
          <Text variant="bodySmall" color={colors.textSecondary}>
            {t('onboarding.paysDevise.avertissement')}
          </Text>
          {PAYS.map(({ pays, nom, accentColor }) => (
            <OptionCard
              key={pays}
              badge={<Icon name="flag-outline" size={28} color="#FFFFFF" />}
              badgeColor={accentColor}
              title={t(`onboarding.paysDevise.${nom}.titre`)}
              description={t(`onboarding.paysDevise.${nom}.soustitre`)}
              isSelected={false}
              onPress={() => void choose(pays)}
            />
          ))}
        </View>
      )}
    </Dialog>
  );
}

const styles = StyleSheet.create({ content: { gap: spacing.snug }, busy: { minHeight: 160 } });
