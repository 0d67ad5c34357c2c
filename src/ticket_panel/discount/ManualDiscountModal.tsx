/*
 * Connects the discount dialog to the whole cart: the subtotal comes from the cart's store, and a
 * discount typed earlier is offered again for changing. The cart's names for the two types are
 * translated into the dialog's on the way in and back again on the way out. Just the type and the
 * typed value are handed on, without the amount worked out.
 */
import type { RemiseGlobale } from '../../cart/CartTotals';
import { useTicketSelector } from '../../cart/useTicketSelector';
import { formatMontant } from '../../data/money/formatMontant';
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { useTranslation } from '../../i18n/useTranslation';
import { DiscountEntryDialog } from './DiscountEntryDialog';
import { DISCOUNT_TYPE_AMOUNT, DISCOUNT_TYPE_PERCENT } from './discountArithmetic';

type Props = {
  visible: boolean;
  onClose: () => void;
  /** `onClose` follows. */
  onConfirm: (type: 'pourcentage' | 'montant', valeur: number) => void;
  /** The discount that was typed before, not a predefined one. */
  currentRemise?: RemiseGlobale | null;
};

/** The typed discount on the whole cart. */
export function ManualDiscountModal({ visible, ...others }: Props) {
  // The hooks sit in the inner component, so the cart is followed only while the dialog is open.
  return visible ? <OpenManualDiscount {...others} /> : null;
}

/**
 * An earlier discount of 10 % arrives as the number 10 and is proposed as the text "10". Without
 * one, the entry starts empty and as a percentage.
 */
function OpenManualDiscount({ onClose, onConfirm, currentRemise }: Omit<Props, 'visible'>) {
  const { t } = useTranslation();
  // Read through a selector, so the base and the preview follow the cart if it changes while the
  // dialog is open.
  const subtotal = useTicketSelector((cart) => cart.subtotal);
  const devise = getDeviseActive().symbole;
  return (
    <DiscountEntryDialog
      visible
      onClose={onClose}
      baseAmount={subtotal}
      headerPrimary={t('modals.manualDiscount.sections.cartSubtotal')}
      headerSecondary={formatMontant(subtotal)}
      initialType={currentRemise?.type === 'montant' ? DISCOUNT_TYPE_AMOUNT : DISCOUNT_TYPE_PERCENT}
      initialValue={currentRemise ? String(currentRemise.valeur) : ''}
      labels={{
        title: t('modals.manualDiscount.title'),
        typeSection: t('modals.manualDiscount.sections.discountType'),
        typePercent: t('modals.manualDiscount.types.percentage'),
        typeAmount: t('modals.manualDiscount.types.amount', { devise }),
        valueSectionPercent: t('modals.manualDiscount.sections.discountPercent'),
        valueSectionAmount: t('modals.manualDiscount.sections.discountAmount'),
        previewBase: t('modals.manualDiscount.preview.subtotal'),
        previewDiscount: t('modals.manualDiscount.preview.discount'),
        previewNew: t('modals.manualDiscount.preview.newTotal'),
        cancel: t('modals.manualDiscount.buttons.cancel'),
        apply: t('modals.manualDiscount.buttons.apply'),
        // The typed value is shown next to the amount only for a percentage.
        formatDiscountValue: ({ amount, value, isPercent }) =>
          isPercent
            ? t('modals.manualDiscount.preview.discountWithPercent', { amount, devise, value })
            : t('modals.manualDiscount.preview.discountNoPercent', { amount, devise }),
      }}
      onConfirm={({ type, value }) =>
        onConfirm(type === DISCOUNT_TYPE_PERCENT ? 'pourcentage' : 'montant', value)
      }
    />
  );
}
