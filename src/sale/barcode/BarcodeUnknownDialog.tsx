/*
 * Shows a notice with the unknown code beside the articles, and lets a press outside it both
 * dismiss it and decide what becomes of that press. It keeps no state: the parent passes the code
 * and the visibility, and `onClose` reports back.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Dialog } from '../../ui/Dialog';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useBesideArticles } from '../../ui/useBesideArticles';

type Props = { visible: boolean; unknownCode: string; onClose: () => void };

/** Shows the scanned codes that no article carries. */
export function BarcodeUnknownDialog({ visible, unknownCode, onClose }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const place = useBesideArticles();
  return (
    <Dialog
      visible={visible}
      onClose={onClose}
      title={t('cashier.barcode.notFoundTitle')}
      icon={<Icon name="barcode-outline" size={28} color={colors.error} />}
      {...place}
      width={400}
      onPressBeside={(pressed) => {
        // `closest` also matches the pressed element itself. Within `data-level` the notice stays
        // up and the answer is true; elsewhere it closes, and the answer is false only within
        // `data-ends-sale`.
        if (pressed.closest('[data-level]')) return true;
        onClose();
        // Whoever reads it goes on. Only the sale doesn't end before it was read.
        return pressed.closest('[data-ends-sale]') === null;
      }}
    >
      <View style={styles.content}>
        <Text color={colors.textSecondary}>{t('cashier.barcode.notFoundMessage')}</Text>
        <Text style={styles.code}>{unknownCode}</Text>
      </View>
    </Dialog>
  );
}

const styles = StyleSheet.create({
  content: { gap: spacing.sm },
  code: { fontFamily: 'monospace', fontSize: 16, lineHeight: 24 },
});
