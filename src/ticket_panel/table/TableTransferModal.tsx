/*
 * Shows the table being left and the one being typed side by side, with a keypad below. Like the
 * selection dialog it holds no text: key presses go to the caller, which passes the new
 * destination back. Checking the destination and moving the order are the caller's work too.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useCartOperationRunning } from '../../cart/operation/useCartOperationRunning';
import { useTranslation } from '../../i18n/useTranslation';
import { Dialog } from '../../ui/Dialog';
import { AnswerButtons } from '../../ui/dialog_parts/AnswerButtons';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { TableKeypad, type TableKeypadProps } from './TableKeypad';
import { useTableDialogSize } from './useTableDialogSize';

type Props = TableKeypadProps & {
  visible: boolean;
  /**
   * Serves both the cancel button and the dialog's own closing. If TransferDialogs is unmounted as
   * a result while slips are still awaited, `isWanted` turns false and the move isn't started.
   */
  onClose: () => void;
  onConfirm: () => void;
  sourceTableNumber?: number | string | null;
  /** What was typed so far. */
  destinationTableNumber: string;
  /** The order is on its way, or waits for its slips to be printed. */
  isRunning?: boolean;
};

/** Shows the table that guests leave and asks for the one that they go to. */
export const TableTransferModal = memo(function TableTransferModal({
  visible,
  onClose,
  onConfirm,
  sourceTableNumber,
  destinationTableNumber,
  isRunning = false,
  ...keypad
}: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const size = useTableDialogSize();
  // Separate from `isRunning`: during the wait for the slips no cart operation is held by the
  // transfer, so the register can sell, yet the transfer is still under way. A busy cart disables
  // confirming, because deplacerDuPanier gives no answer while something else happens to the cart.
  const isCartBusy = useCartOperationRunning();
  return (
    <Dialog
      {...size}
      visible={visible}
      onClose={onClose}
      title={t('tableTransfer.title')}
      actions={
        <AnswerButtons
          cancel={t('tableTransfer.cancel')}
          onCancel={onClose}
          confirm={t('tableTransfer.transfer')}
          disabled={isCartBusy || !destinationTableNumber.trim()}
          waiting={isRunning}
          onConfirm={() => onConfirm()}
        />
      }
    >
      <View style={styles.content}>
        <View style={[styles.card, { backgroundColor: colors.surfaceVariant }]}>
          <Text variant="hint" color={colors.textSecondary} style={styles.centred}>
            {t('tableTransfer.flowLabel')}
          </Text>
          <View style={styles.flow}>
            <Table label={t('tableTransfer.origin')} number={sourceTableNumber} />
            <Icon name="arrow-forward" size={26} color={colors.primary} />
            <Table label={t('tableTransfer.destination')} number={destinationTableNumber} />
          </View>
        </View>
        <TableKeypad {...keypad} saisie={destinationTableNumber} />
      </View>
    </Dialog>
  );
});

/**
 * Both ends of the move use this. Null, undefined and empty text show as "-", whereas the number 0
 * is tested first because it is falsy and would otherwise become a dash too.
 */
function Table({ label, number }: { label: string; number: number | string | null | undefined }) {
  const { colors } = useTheme();
  return (
    <View style={[styles.table, { backgroundColor: colors.surface }]}>
      <Text variant="hint" color={colors.textSecondary}>
        {label}
      </Text>
      <Text variant="total" numberOfLines={1}>
        {number === 0 ? 0 : number || '-'}
      </Text>
    </View>
  );
}

/**
 * `flex: 1` on `table` gives both ends the same width, whatever the length of their names.
 */
const styles = StyleSheet.create({
  content: { gap: spacing.sm },
  card: { gap: spacing.xs, padding: spacing.sm, borderRadius: corners.card },
  centred: { textAlign: 'center' },
  flow: { flexDirection: 'row', alignItems: 'center', gap: spacing.snug },
  table: { flex: 1, alignItems: 'center', paddingVertical: spacing.xs, borderRadius: corners.control },
});
