/*
 * Draws one cart line as a dialog with its price, its quantity and the actions on offer, and
 * passes the operator's choices to the caller's callbacks. The exported component decides whether
 * there is anything to draw; the inner one holds the hooks and the layout. The quantity lives in
 * the caller's state: the stepper and the typed number both send it through onQuantityChange, and
 * it comes back as modalQuantity. It counts for the cart only once the caller handles onSave. The
 * one state kept here is whether the number is being typed.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { CartItem } from '../../cart/CartItem';
import { QuantityModal } from '../../cart/entry/QuantityModal';
import { formatQuantite } from '../../data/formatQuantite';
import { formatMontant } from '../../data/money/formatMontant';
import { useTranslation } from '../../i18n/useTranslation';
import { Dialog } from '../../ui/Dialog';
import { ActionRow } from '../../ui/dialog_parts/ActionRow';
import { AnswerButtons } from '../../ui/dialog_parts/AnswerButtons';
import { ModalSection } from '../../ui/dialog_parts/ModalSection';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { QuantityRow } from './QuantityRow';

type Props = {
  visible: boolean;
  onClose: () => void;
  /**
   * With null or undefined the dialog stays away, even while visible is true.
   */
  selectedItem: CartItem | null | undefined;
  /** The quantity as it will be saved; the caller holds it. */
  modalQuantity: number;
  /**
   * Called on each step of the stepper and on confirming a typed number, so it must only keep the
   * value and not yet change the cart.
   */
  onQuantityChange: (quantity: number) => void;
  onSave: () => void;
  onAddDiscount: () => void;
  onOfferItem: () => void;
  onTransferItem: () => void;
  onRemoveItem: () => void;
  /** Only while the table's courses are managed. */
  onChangeSuite?: (() => void) | undefined;
  /**
   * Left out, its row isn't drawn; the same holds for onChangeSuite.
   */
  onAddNote?: (() => void) | undefined;
};

/** What can be done with a line of the cart. It changes nothing itself. */
export function ItemEditModal({ visible, selectedItem, ...others }: Props) {
  // The check stands outside the inner component, so that one can count on an item and call its
  // hooks unconditionally. Hiding the dialog also unmounts it, and a half-typed quantity is gone
  // at the next opening.
  if (!visible || !selectedItem) return null;
  return <OpenItemEdit selectedItem={selectedItem} {...others} />;
}

function OpenItemEdit({
  onClose,
  selectedItem: item,
  modalQuantity,
  onQuantityChange,
  onSave,
  onAddDiscount,
  onOfferItem,
  onTransferItem,
  onRemoveItem,
  onChangeSuite,
  onAddNote,
}: Omit<Props, 'visible' | 'selectedItem'> & { selectedItem: CartItem }) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const [isTypingQuantity, setIsTypingQuantity] = useState(false);
  // Taken from the line as it stands in the cart, not from modalQuantity: the price in view
  // doesn't follow the stepper before the change is saved.
  const total = formatMontant(item.total);
  // Without a customPrice, or with one of 0, the price is the line's share of its total, which is
  // after the discount: a total of 9 for 3 units with a remise of 3 gives 3 each, not 4. It is
  // shown only above one unit, so the quotient for a quantity of 0 never reaches the screen.
  const unitPrice = item.customPrice || item.total / item.quantity;
  return (
    <Dialog
      visible
      onClose={onClose}
      title={t('ticket.components.itemEditModal.title')}
      width={500}
      actions={
        <AnswerButtons
          cancel={t('common.cancel')}
          onCancel={onClose}
          confirm={t('common.save')}
          onConfirm={onSave}
        />
      }
    >
      <View style={styles.content}>
        <View>
          <Text variant="row">{item.article.nom || item.article.libelle}</Text>
          <Text variant="amount">
            {item.quantity > 1
              ? `${formatMontant(unitPrice)} × ${formatQuantite(item.quantity)} = ${total}`
              : total}
            {item.remise > 0 ? (
              <Text variant="hint" color={colors.error}>
                {` (${t('ticket.components.itemEditModal.remise')}: ${formatMontant(item.remise)})`}
              </Text>
            ) : null}
          </Text>
        </View>
        <QuantityRow
          label={t('ticket.components.itemEditModal.quantite')}
          value={modalQuantity}
          onValueChange={onQuantityChange}
          onValuePress={() => setIsTypingQuantity(true)}
        />
        <ModalSection title={t('ticket.components.itemEditModal.actions')}>
          <ActionRow
            icon="pricetag-outline"
            tone="primary"
            label={t('ticket.components.itemEditModal.remise')}
            onPress={onAddDiscount}
          />
          <ActionRow
            icon="gift-outline"
            tone="secondary"
            label={t('ticket.components.itemEditModal.offrir')}
            onPress={onOfferItem}
          />
          <ActionRow
            icon="swap-horizontal"
            tone="primary"
            label={t('ticket.components.itemEditModal.transferer')}
            onPress={onTransferItem}
          />
          {onAddNote ? (
            <ActionRow
              icon="create-outline"
              tone="secondary"
              label={t('ticket.components.itemEditModal.note')}
              onPress={onAddNote}
            />
          ) : null}
          {onChangeSuite ? (
            <ActionRow
              icon="layers-outline"
              tone="primary"
              label={t('ticket.components.suites.changeSuite')}
              onPress={onChangeSuite}
            />
          ) : null}
          <ActionRow icon="trash-outline" tone="danger" label={t('common.delete')} onPress={onRemoveItem} />
        </ModalSection>
      </View>
      <QuantityModal
        visible={isTypingQuantity}
        article={item.article}
        initialQuantity={modalQuantity}
        onConfirm={onQuantityChange}
        onClose={() => setIsTypingQuantity(false)}
      />
    </Dialog>
  );
}

const styles = StyleSheet.create({ content: { gap: spacing.md } });
