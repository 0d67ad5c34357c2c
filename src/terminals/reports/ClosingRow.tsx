/*
 * Draws one stored closing as a tinted row with its date, user, outcome and, after a failure, its
 * error. The row keeps no state of its own: the parent says whether it is selected or being
 * reprinted, and hears of touches through the two callbacks. The print button stands beside the
 * touchable area, not within it, so that reprinting doesn't also select the row.
 */
import { StyleSheet, View } from 'react-native';
import type { FieldsOf } from '../../data/copyFields';
import { AccountingDateService } from '../../data/dates/AccountingDateService';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { tint } from '../../ui/theme/tint';
import { useTheme } from '../../ui/theme/useTheme';

type Props = {
  closing: FieldsOf<'ClotureTpe'>;
  isSelected: boolean;
  isReprinting: boolean;
  onPress: () => void;
  onReprint: () => void;
};

/** One closing of the terminal's day; a touch shows its receipts or hides them. */
export function ClosingRow({ closing, isSelected, isReprinting, onPress, onReprint }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { dateCreation, utilisateur, success, error, receiptClient, receiptMerchant } = closing;
  // One color feeds the icon, fill, chip and border. The border is there in both states and merely
  // goes from the tint to the full color on selection, so the row doesn't change its size.
  const ink = success ? colors.success : colors.error;
  // A successful closing hides its error text even if it has one. The print button needs at least
  // one receipt that isn't empty.
  return (
    <View style={[styles.row, { backgroundColor: tint(ink), borderColor: isSelected ? ink : tint(ink) }]}>
      <Touchable aria-pressed={isSelected} onPress={onPress} style={styles.closing}>
        <Icon name={success ? 'checkmark-circle' : 'close-circle'} size={24} color={ink} />
        <View style={styles.texts}>
          <View style={styles.first}>
            <Text variant="row">{AccountingDateService.formatRealDate(dateCreation)}</Text>
            <View style={[styles.chip, { backgroundColor: tint(ink) }]}>
              <Text variant="badge">{t(`reports.tpeBalance.status.${success ? 'success' : 'failure'}`)}</Text>
            </View>
          </View>
          {utilisateur ? (
            <Text variant="hint" color={colors.textSecondary}>
              {utilisateur}
            </Text>
          ) : null}
          {!success && error ? (
            <Text variant="hint" color={colors.error}>
              {error}
            </Text>
          ) : null}
        </View>
      </Touchable>
      {receiptClient || receiptMerchant ? (
        <Button
          size="sm"
          variant="surface"
          icon="print-outline"
          title={t('reports.tpeBalance.reprint')}
          loading={isReprinting}
          onPress={onReprint}
          style={styles.reprint}
        />
      ) : null}
    </View>
  );
}

/**
 * The touchable part asks for 220 and the row may wrap, so where the button no longer fits beside
 * it, it moves to the next line instead of squeezing the texts.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    borderRadius: corners.control,
    borderWidth: 1,
  },
  closing: {
    flexGrow: 1,
    flexShrink: 1,
    flexBasis: 220,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    padding: spacing.snug,
    borderRadius: corners.control,
  },
  reprint: { margin: spacing.sm },
  texts: { flex: 1 },
  first: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing.sm },
  chip: { paddingHorizontal: spacing.sm, paddingVertical: 2, borderRadius: corners.round },
});
