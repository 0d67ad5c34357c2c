/*
 * Holds a count of units while its dialog is open and hands it over on confirmation. The outer
 * component mounts the inner one only when there is an item, with a key that starts the count
 * afresh for another line or quantity. QuantityRow keeps the count in range, and the confirm
 * handler checks it once more before calling onConfirm and then onClose.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { CartItem } from '../../cart/CartItem';
import { formatQuantite } from '../../data/formatQuantite';
import { useTranslation } from '../../i18n/useTranslation';
import { Dialog } from '../../ui/Dialog';
import { AnswerButtons } from '../../ui/dialog_parts/AnswerButtons';
import { LabelWithHint } from '../../ui/LabelWithHint';
import { spacing } from '../../ui/theme/spacing';
import { QuantityRow } from './QuantityRow';

/**
 * Just the fields used here, so a caller needn't have a whole cart line.
 */
type Item = Pick<CartItem, 'itemId' | 'article' | 'quantity'>;

type Props = {
  visible: boolean;
  onClose: () => void;
  item: Item | null | undefined;
  /** `onClose` follows. */
  onConfirm: (count: number) => void;
};

/** Asks how many units of a line the guest gets for nothing; all of them are proposed. */
export function OfferQuantityModal({ visible, item, ...others }: Props) {
  if (!visible || !item) return null;
  // The initial count is read only on mounting. Without the quantity in the key, a count of 3
  // would outlive a line reduced to 2.
  return <OpenOfferQuantity key={`${item.itemId} ${item.quantity}`} item={item} {...others} />;
}

function OpenOfferQuantity({ onClose, item, onConfirm }: Omit<Props, 'visible' | 'item'> & { item: Item }) {
  const { t } = useTranslation();
  const { article, quantity } = item;
  const [count, setCount] = useState(quantity);
  return (
    <Dialog
      visible
      onClose={onClose}
      title={t('ticket.components.offerQuantityModal.title')}
      width={400}
      actions={
        <AnswerButtons
          cancel={t('ticket.components.offerQuantityModal.cancel')}
          onCancel={onClose}
          confirm={
            count > 1
              ? t('ticket.components.offerQuantityModal.offerWithCount', {
                  count: Number(formatQuantite(count)),
                })
              : t('ticket.components.offerQuantityModal.offer')
          }
          onConfirm={() => {
            // Out of range, the press does nothing and the dialog stays open.
            if (count <= 0 || count > quantity) return;
            onConfirm(count);
            onClose();
          }}
        />
      }
    >
      <View style={styles.content}>
        <LabelWithHint
          label={article.libelle || article.nom || 'Article'}
          hint={t('ticket.components.offerQuantityModal.ticketQuantity', {
            count: Number(formatQuantite(quantity)),
          })}
        />
        <QuantityRow
          label={t('ticket.components.offerQuantityModal.sectionLabel')}
          value={count}
          max={quantity}
          onValueChange={setCount}
        />
      </View>
    </Dialog>
  );
}

const styles = StyleSheet.create({ content: { gap: spacing.md } });
