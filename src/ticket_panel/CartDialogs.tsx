import { abandonnerPanier } from '../cart/operation/abandonnerPanier';
import { useMayEmptyCart } from '../cart/operation/useMayEmptyCart';
import { ticketActions } from '../cart/ticketActions';
import { useTicketSelector } from '../cart/useTicketSelector';
import { SeparationNoteModal } from '../payment/separation/dialog/SeparationNoteModal';
import { useTheme } from '../ui/theme/useTheme';
import { ClearCartModal } from './ClearCartModal';
import { CartActionsModal } from './cart_actions/CartActionsModal';
import { TicketNoteModal } from './notes/TicketNoteModal';

export type CartDialog = 'actions' | 'clear' | 'note' | 'separation';

type Props = {
  shown: CartDialog | null;
  onShow: (dialog: CartDialog | null) => void;
  tableManagementEnabled: boolean;
  takeawayModeEnabled: boolean;
  onSeparer: () => void;
  /** The bill was paid in parts, or what is left of it waits on the table. */
  onSeparated: () => void;
  /** The order is on another table, and the cart is empty. */
  onTransferApplied: () => void;
  onCleared: () => void;
  onDateError: () => void;
};

/** What can be done with the cart as a whole, in dialogs of its own. */
export function CartDialogs({ shown, onShow, onSeparated, onCleared, onDateError, ...others }: Props) {
  const { colors } = useTheme();
  const note = useTicketSelector((cart) => cart.note);
  const mayEmptyCart = useMayEmptyCart();
  const close = () => onShow(null);
  return (
    <>
      <TicketNoteModal
        visible={shown === 'note'}
        currentNote={note}
        onClose={close}
        onConfirm={(text) => {
          ticketActions.setNote(text);
          close();
        }}
      />
      <CartActionsModal
        {...others}
        visible={shown === 'actions'}
        onClose={close}
        onClearTicket={() => mayEmptyCart() && onShow('clear')}
      />
      <SeparationNoteModal
        visible={shown === 'separation'}
        onClose={close}
        onDone={onSeparated}
        onDateError={onDateError}
      />
      <ClearCartModal
        visible={shown === 'clear'}
        colors={colors}
        onClose={close}
        onConfirm={() => {
          abandonnerPanier();
          onCleared();
        }}
      />
    </>
  );
}
