import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { Button } from '../ui/Button';
import { Text } from '../ui/Text';
import { useTheme } from '../ui/theme/useTheme';

type Props = {
  /** The register is paired with the back office. */
  onPaired: () => void;
  onBack: () => void;
};

/** Pairs the register with the back office. It can't yet: all that it offers is the way back. */
export function SorvakPairingScreen({ onBack }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  return (
    <View style={[styles.page, { backgroundColor: colors.background }]}>
      <Text variant="h2" role="heading">
        {t('sorvakPairing.title')}
      </Text>
      <Text color={colors.textSecondary} style={styles.notYet}>
        {t('notYet.pairing')}
      </Text>
      <Button title={t('sorvakPairing.back')} variant="surface" size="lg" onPress={onBack} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 24, padding: 24 },
  notYet: { textAlign: 'center' },
});
