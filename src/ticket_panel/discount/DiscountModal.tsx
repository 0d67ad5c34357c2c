/*
 * Feeds the discount dialog with one cart line and translates its answer into the terms of the
 * caller. The base is the line's price before any discount, from which the header's unit price is
 * also derived. The dialog does the typing and the arithmetic; of its result, the discount amount,
 * type and value are passed on, while the new total is left out.
 */
import type { CartItem } from '../../cart/CartItem';
import { formatQuantite } from '../../data/formatQuantite';
import { formatMontant } from '../../data/money/formatMontant';
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { useTranslation } from '../../i18n/useTranslation';
import { DiscountEntryDialog } from './DiscountEntryDialog';
import { DISCOUNT_TYPE_PERCENT } from './discountArithmetic';
import { prixSansRemise } from './prixSansRemise';

type Props = {
  visible: boolean;
  onClose: () => void;
  item: Pick<CartItem, 'article' | 'quantity' | 'total' | 'remise'> | null | undefined;
  /** The amount isn't rounded; the value is what was typed. `onClose` follows. */
  onConfirm: (discountAmount: number, type: 'percentage' | 'amount', value: number) => void;
};

/** The discount on one line. It takes the place of the one that the line has. */
export function DiscountModal({ visible, onClose, item, onConfirm }: Props) {
  // Stays above the early return, since hooks have to run in the same order on every render.
  const { t } = useTranslation();
  if (!visible || !item) return null;
  const { article } = item;
  // The discount already on the line is added back: a total of 12.00 with 3.00 off gives 15.00.
  // Starting from the 12.00 would take the new discount off on top of the old one.
  const base = prixSansRemise(item);
  // A quantity of 0 counts as 1, or the unit price in the header would be divided by zero.
  const quantity = item.quantity || 1;
  const devise = getDeviseActive().symbole;
  return (
    <DiscountEntryDialog
      visible
      onClose={onClose}
      baseAmount={base}
      headerPrimary={article.libelle || article.nom || t('modals.discount.articleFallback')}
      headerSecondary={`${formatQuantite(quantity)} × ${formatMontant(base / quantity)} = ${formatMontant(base)}`}
      labels={{
        title: t('modals.discount.title'),
        typeSection: t('modals.discount.sections.discountType'),
        typePercent: t('modals.discount.types.percentage'),
        typeAmount: t('modals.discount.types.amount', { devise }),
        valueSectionPercent: t('modals.discount.sections.discountPercent'),
        valueSectionAmount: t('modals.discount.sections.discountAmount'),
        previewBase: t('modals.discount.preview.originalPrice'),
        previewDiscount: t('modals.discount.preview.discount'),
        previewNew: t('modals.discount.preview.newPrice'),
        cancel: t('modals.discount.buttons.cancel'),
        apply: t('modals.discount.buttons.apply'),
        // The typed figure appears only for a percentage; for an amount it would merely repeat the
        // amount taken off.
        formatDiscountValue: ({ amount, value, isPercent }) =>
          isPercent
            ? t('modals.discount.preview.discountWithPercent', { amount, devise, value })
            : t('modals.discount.preview.discountNoPercent', { amount, devise }),
      }}
      onConfirm={({ type, value, discountAmount }) =>
        onConfirm(discountAmount, type === DISCOUNT_TYPE_PERCENT ? 'percentage' : 'amount', value)
      }
    />
  );
}
