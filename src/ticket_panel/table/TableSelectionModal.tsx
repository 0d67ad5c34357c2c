/*
 * Shows the text typed so far above a keypad and lets the operator confirm or cancel. It keeps no
 * text itself: a key press leaves through `onNumericInput`, and the caller answers with a new
 * `inputTableNumber`. Confirming needs text that isn't blank, but whether it names a table is for
 * the caller to decide: "0" can be confirmed here.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Dialog } from '../../ui/Dialog';
import { AnswerButtons } from '../../ui/dialog_parts/AnswerButtons';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { TableKeypad, type TableKeypadProps } from './TableKeypad';
import { useTableDialogSize } from './useTableDialogSize';

/**
 * The keypad's props pass through untouched. Its `saisie` is set from `inputTableNumber`, so the
 * display and the chosen table name can't disagree.
 */
type Props = TableKeypadProps & {
  visible: boolean;
  onClose: () => void;
  /**
   * Called without arguments, so nothing that the button passes on can be taken for a table name
   * by a handler with an optional parameter.
   */
  onConfirm: () => void;
  /** What was typed so far. */
  inputTableNumber: string;
};

/** Asks for the number of a table. */
export const TableSelectionModal = memo(function TableSelectionModal({
  visible,
  onClose,
  onConfirm,
  inputTableNumber,
  ...keypad
}: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const size = useTableDialogSize();
  return (
    <Dialog
      {...size}
      visible={visible}
      onClose={onClose}
      title={t('ticket.components.tableSelection.title')}
      actions={
        <AnswerButtons
          cancel={t('ticket.components.tableSelection.cancel')}
          onCancel={onClose}
          confirm={t('ticket.components.tableSelection.confirm')}
          disabled={!inputTableNumber.trim()}
          onConfirm={() => onConfirm()}
        />
      }
    >
      <View style={styles.content}>
        <View style={styles.display}>
          <Text variant="hint" color={colors.textSecondary}>
            {inputTableNumber
              ? t('ticket.components.tableSelection.selectedLabel')
              : t('ticket.components.tableSelection.promptLabel')}
          </Text>
          <Text role="status" variant="due" numberOfLines={1}>
            {inputTableNumber || '0'}
          </Text>
        </View>
        <TableKeypad {...keypad} saisie={inputTableNumber} />
      </View>
    </Dialog>
  );
});

const styles = StyleSheet.create({
  content: { gap: spacing.sm },
  display: { alignItems: 'center' },
});
