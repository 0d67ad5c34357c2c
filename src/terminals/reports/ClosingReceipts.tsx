/*
 * Shows the receipts stored with one closing as a card, the merchant's first. The inner `receipt`
 * helper draws each as a labelled box, and the closing's terminal model decides how the second one
 * is named.
 */
import { StyleSheet, View } from 'react-native';
import type { FieldsOf } from '../../data/copyFields';
import { useTranslation } from '../../i18n/useTranslation';
import { ReportCard } from '../../reports/kit/ReportCard';
import { Text } from '../../ui/Text';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { terminalModelOf } from '../TERMINAL_MODELS';

/** What the terminal printed for a closing; nothing when it gave no receipt. */
export function ClosingReceipts({ closing }: { closing: FieldsOf<'ClotureTpe'> }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { receiptClient, receiptMerchant, tpeModel } = closing;
  // Empty texts count as missing, so a card with nothing but its title never appears.
  if (!receiptClient && !receiptMerchant) return null;

  // Called as a function, not rendered as a component: it must not use hooks, since it runs once
  // or twice depending on the receipts.
  const receipt = (label: string, text: string) => (
    <View style={[styles.receipt, { backgroundColor: colors.surfaceVariant, borderColor: colors.border }]}>
      <Text variant="hint" color={colors.textSecondary}>
        {label}
      </Text>
      <Text variant="hint" style={styles.text}>
        {text}
      </Text>
    </View>
  );
  // The client text is labelled as reconciliation detail where the model's closing detail is
  // 'brands'; a model without `closing` gets the ordinary label.
  return (
    <ReportCard style={styles.card}>
      <Text role="heading" variant="title">
        {t('reports.tpeBalance.detailTitle')}
      </Text>
      {receiptMerchant ? receipt(t('reports.tpeBalance.receiptMerchant'), receiptMerchant) : null}
      {receiptClient
        ? receipt(
            t(
              `reports.tpeBalance.${terminalModelOf(tpeModel).closing?.detail === 'brands' ? 'reconciliationDetail' : 'receiptClient'}`,
            ),
            receiptClient,
          )
        : null}
    </ReportCard>
  );
}

/**
 * The fixed-width font keeps text that is aligned with spaces in its columns.
 */
const styles = StyleSheet.create({
  card: { gap: spacing.snug },
  receipt: { gap: spacing.xs, padding: spacing.snug, borderWidth: 1, borderRadius: corners.control },
  text: { fontFamily: 'monospace' },
});
