import { ticketActions } from '../../cart/ticketActions';
import { useTicketSelector } from '../../cart/useTicketSelector';
import { ManualDiscountModal } from './ManualDiscountModal';
import { REMISE_MANUELLE } from './REMISE_MANUELLE';

type Props = { onClose: () => void; onDone?: () => void };

/** Types the discount on the whole cart, in place of whatever it has. `onClose` follows `onDone`. */
export function CartDiscount({ onClose, onDone }: Props) {
  const remise = useTicketSelector((cart) => cart.remiseGlobale);
  return (
    <ManualDiscountModal
      visible
      onClose={onClose}
      currentRemise={remise?.libelle === REMISE_MANUELLE ? remise : null}
      onConfirm={(type, valeur) => {
        ticketActions.setRemiseGlobale({ type, valeur, libelle: REMISE_MANUELLE });
        onDone?.();
      }}
    />
  );
}
