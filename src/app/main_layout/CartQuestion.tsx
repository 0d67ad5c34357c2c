/*
 * Draws a question with three answers: empty the cart and leave, keep it and leave, or stay. It
 * decides nothing itself and touches no cart: each answer only calls a handler from the props, and
 * closing the dialog counts as cancelling. The cart is read for one thing, the number of items in
 * the message.
 */
import { StyleSheet, View } from 'react-native';
import { useTicketSelector } from '../../cart/useTicketSelector';
import { formatQuantite } from '../../data/formatQuantite';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { Dialog } from '../../ui/Dialog';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';

/**
 * The dialog doesn't close itself but stays until `visible` turns false. `useCartCheck` relies on
 * this: when the cart may not be emptied, its `onClear` returns early and the question stays open.
 */
type Props = { visible: boolean; onClear: () => void; onKeep: () => void; onCancel: () => void };

/** Asks what becomes of a cart whose operator leaves. A badge may be taken away below any dialog. */
export function CartQuestion({ visible, onClear, onKeep, onCancel }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // While hidden this yields 0 whatever the cart holds, so a sale in progress gives the dialog no
  // new value.
  const count = useTicketSelector((cart) => (visible ? cart.itemCount : 0));
  return (
    <Dialog
      visible={visible}
      level="question"
      width={420}
      title={t('main.dialogs.cartTransaction.title')}
      icon={
        <View style={[styles.icon, { backgroundColor: colors.surfaceVariant }]}>
          <Icon name="cart" size={32} color={colors.warning} />
        </View>
      }
      showCloseButton={false}
      onClose={onCancel}
    >
      <View style={styles.answers}>
        <Text style={styles.message}>
          {t('main.dialogs.cartTransaction.message', { count: Number(formatQuantite(count)) })}
        </Text>
        <Button
          size="lg"
          variant="danger"
          icon="trash-outline"
          title={t('main.dialogs.cartTransaction.clearAndLogout')}
          onPress={onClear}
        />
        <Button
          size="lg"
          icon="log-out-outline"
          title={t('main.dialogs.cartTransaction.keepAndLogout')}
          onPress={onKeep}
        />
        <Button size="lg" variant="surface" title={t('common.cancel')} onPress={onCancel} />
      </View>
    </Dialog>
  );
}

const styles = StyleSheet.create({
  icon: {
    width: 56,
    height: 56,
    borderRadius: corners.round,
    alignItems: 'center',
    justifyContent: 'center',
  },
  answers: { gap: spacing.snug },
  message: { marginBottom: spacing.sm },
});
