import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { QuilloraMark } from '../ui/brand/QuilloraMark';
import { Text } from '../ui/Text';
import { useTheme } from '../ui/theme/useTheme';

type Props = {
  /** The device no longer belongs to a register. */
  onUnpaired: () => void;
};

/** What the customer sees on a device of its own. No register can send it a sale yet. */
export function CustomerDisplayScreen(_: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  return (
    <View style={[styles.page, { backgroundColor: colors.background }]}>
      <QuilloraMark size={160} color={colors.primary} />
      <Text variant="h1">{t('cashier.customerDisplay.welcome')}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 32, padding: 24 },
});
