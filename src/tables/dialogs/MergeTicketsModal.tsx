/*
 * Puts a yes or no question about merging two orders and passes the answer to the caller, without
 * touching an order itself. The text comes from `mergeQuestion`, which gets the target table, the
 * source table if there is one, and the id of the waiting order. It is asked for only while the
 * dialog is visible, so a hidden one does no work for it.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Dialog } from '../../ui/Dialog';
import { AnswerButtons } from '../../ui/dialog_parts/AnswerButtons';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { mergeQuestion } from './mergeQuestion';

type Props = {
  visible: boolean;
  onClose?: () => void;
  /**
   * Confirming doesn't close the dialog; the caller does that through `visible`.
   */
  onConfirm: () => void;
  /** Where an order stands already. */
  pendingTable: { readonly number: string | null; readonly id?: string } | null;
  /** The table whose order joins it; without one, the cart does. */
  source?: string | undefined;
};

/** Asks whether two orders become one: the cart and that of a table, or those of two tables. */
export function MergeTicketsModal({ visible, onClose, onConfirm, pendingTable, source }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // The cancel button and the dialog's own closing both end here, and without an `onClose` neither
  // does anything.
  const close = () => onClose?.();
  // An order without a table, or no order at all, gives an empty number.
  const number = pendingTable?.number ?? '';
  return (
    <Dialog
      visible={visible}
      onClose={close}
      level="confirmation"
      share={0.9}
      title={t('ticket.components.mergeTickets.title')}
      actions={
        <AnswerButtons
          cancel={t('ticket.components.mergeTickets.cancel')}
          onCancel={close}
          confirm={t('ticket.components.mergeTickets.confirm')}
          onConfirm={onConfirm}
        />
      }
    >
      <View style={styles.content}>
        <View style={[styles.icon, { backgroundColor: colors.surfaceVariant }]}>
          <Icon name="warning-outline" size={40} color={colors.primary} />
        </View>
        <Text style={styles.message}>{visible && mergeQuestion(number, source, pendingTable?.id)}</Text>
      </View>
    </Dialog>
  );
}

/**
 * The fixed square with round corners makes a disc behind the icon, and the text is centred
 * beneath it.
 */
const styles = StyleSheet.create({
  content: { alignItems: 'center', gap: spacing.md },
  icon: {
    width: 72,
    height: 72,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corners.round,
  },
  message: { textAlign: 'center' },
});
