import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Dialog } from '../../ui/Dialog';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';

type Props = { visible: boolean; unknownCode: string; onClose: () => void };

/** Shows the scanned code that no article carries. */
export function BarcodeUnknownDialog({ visible, unknownCode, onClose }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  return (
    <Dialog visible={visible} onClose={onClose} title={t('cashier.barcode.notFoundTitle')} width={400}>
      <View style={styles.content}>
        <Icon name="barcode-outline" size={48} color={colors.error} />
        <Text style={styles.text}>{t('cashier.barcode.notFoundMessage')}</Text>
        <Text style={[styles.text, styles.code]}>{unknownCode}</Text>
      </View>
    </Dialog>
  );
}

const styles = StyleSheet.create({
  content: { alignItems: 'center', gap: spacing.snug },
  text: { alignSelf: 'stretch', textAlign: 'center' },
  code: { fontFamily: 'monospace', fontSize: 20, lineHeight: 28 },
});
