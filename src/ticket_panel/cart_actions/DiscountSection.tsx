/*
 * Offers the discounts on the whole cart as radio rows and works out which one is checked by
 * comparing the cart's discount with the register's list. Choosing none or a listed discount
 * writes it to the cart and calls `onChosen`. The manual row only calls `onTypeDiscount`, leaving
 * the entry of a value to the parent.
 */
import type { RemiseGlobale } from '../../cart/CartTotals';
import { ticketActions } from '../../cart/ticketActions';
import { useTicketSelector } from '../../cart/useTicketSelector';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { remisesActives } from '../../payment_modes/remisesActives';
import { texteDeRemise } from '../../payment_modes/texteDeRemise';
import { ModalSection } from '../../ui/dialog_parts/ModalSection';
import { IconButton } from '../../ui/IconButton';
import { Text } from '../../ui/Text';
import { useTheme } from '../../ui/theme/useTheme';
import { REMISE_MANUELLE } from '../discount/REMISE_MANUELLE';
import { RadioRow } from './RadioRow';

/**
 * Compares by content, because the id is stripped from a discount before it goes into the cart.
 */
const estPareille = (a: RemiseGlobale, b: RemiseGlobale) =>
  a.type === b.type && a.valeur === b.valeur && a.libelle === b.libelle;

type Props = { onChosen: () => void; onTypeDiscount: () => void };

/** The discount on the whole cart: none, one of the register's own, or one that is typed. */
export function DiscountSection({ onChosen, onTypeDiscount }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const remises = useRemembered(remisesActives);
  const remise = useTicketSelector((cart) => cart.remiseGlobale);
  // A typed discount is recognised by its label alone, and is then kept out of the search below so
  // that two rows can't be checked at once.
  const isTyped = remise?.libelle === REMISE_MANUELLE;
  // With no discount on the cart the test fails for each entry, which leaves this undefined.
  const connue = isTyped ? undefined : remises.find((known) => remise && estPareille(known, remise));

  // Returns the press handler rather than acting at once, so it can be called while rendering. The
  // cart is updated before `onChosen`.
  const choose = (remiseGlobale: RemiseGlobale | null) => () => {
    ticketActions.setRemiseGlobale(remiseGlobale);
    onChosen();
  };
  return (
    <ModalSection title={t('modals.cartActions.sections.discounts')}>
      <RadioRow
        label={t('modals.cartActions.discounts.none')}
        checked={!isTyped && !connue}
        onPress={choose(null)}
      />
      {remises.map(({ id, ...own }) => (
        <RadioRow
          key={id}
          label={`${own.libelle} (${texteDeRemise(own)})`}
          checked={id === connue?.id}
          onPress={choose(own)}
        />
      ))}
      <RadioRow
        label={t('modals.cartActions.discounts.manual')}
        checked={isTyped}
        onPress={onTypeDiscount}
        trailing={
          isTyped ? (
            <>
              <Text color={colors.primary}>{texteDeRemise(remise)}</Text>
              <IconButton icon="create-outline" label={t('common.edit')} onPress={onTypeDiscount} />
            </>
          ) : null
        }
      />
    </ModalSection>
  );
}
