/*
 * Leads the operator through the editing of one cart line, with `shown` naming the dialog in view.
 * It starts at the line's own dialog, from which the others are reached. A choice such as a new
 * quantity, an offer or a note changes the cart and then calls onClose, so one change ends the
 * editing. A transfer first asks for the units if there are several, and then LineTransfer
 * replaces all the dialogs. Removing the last line of a stored order turns into deleting that
 * order, which ends in onOrderDeleted instead of onClose.
 */
import { useState } from 'react';
import type { CartItem } from '../../cart/CartItem';
import { SuiteService } from '../../cart/courses/SuiteService';
import { QuantityModal } from '../../cart/entry/QuantityModal';
import { LIGNE_NOTE_MAX_LENGTH } from '../../cart/normaliserNote';
import { hasDoubtfulPayment, hasMoney } from '../../cart/paiements/hasUnstoredMoney';
import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import { useTicketSelector } from '../../cart/useTicketSelector';
import { useTranslation } from '../../i18n/useTranslation';
import { ConfirmationDialog } from '../../ui/ConfirmationDialog';
import { useToast } from '../../ui/toasts/useToast';
import { ChangeSuiteModal } from '../courses/ChangeSuiteModal';
import { DiscountModal } from '../discount/DiscountModal';
import { TicketNoteModal } from '../notes/TicketNoteModal';
import { ItemEditModal } from './ItemEditModal';
import { LineTransfer } from './LineTransfer';
import { OfferQuantityModal } from './OfferQuantityModal';
import { supprimerCommande } from './supprimerCommande';
import { useLineDiscounts } from './useLineDiscounts';

type Props = {
  item: CartItem;
  tableManagementEnabled: boolean;
  /** Whether its course can be changed. */
  hasCourses: boolean;
  onClose: () => void;
  /** The stored order was deleted with its last line. */
  onOrderDeleted: () => void;
};

/**
 * Counting the units of a transfer is no step: isCounting opens that question over the line's
 * dialog, which stays in view behind it.
 */
type Step = 'line' | 'note' | 'course' | 'offer' | 'discount' | 'deleteOrder';

/**
 * Has meaning only after hasMoney() was true: any case but a doubtful payment gets the text for a
 * paid order, even a cart without money.
 */
const whyNotDeleted = () =>
  hasDoubtfulPayment() ? 'ticket.toast.cartHasDoubt' : 'ticket.dialogs.deleteTable.paid';

/** Everything that can be done with the line that was chosen. */
export function LineEditing({ item, tableManagementEnabled, hasCourses, onClose, onOrderDeleted }: Props) {
  const { t } = useTranslation();
  const { showError, showInfo } = useToast();
  const [shown, setShown] = useState<Step>('line');
  // A draft that starts at the line's quantity and doesn't follow later changes of the item.
  // Closing without saving drops it.
  const [quantity, setQuantity] = useState(item.quantity);
  const [isCounting, setIsCounting] = useState(false);
  // The table is kept along with the units, so a later change of the cart's table doesn't alter
  // where they leave from. It is never set back to null; a transfer ends by onClose.
  const [transfer, setTransfer] = useState<{ source: string; quantity: number } | null>(null);
  const items = useTicketSelector((cart) => cart.items);
  const { applyOffer, applyDiscount } = useLineDiscounts(item);
  const { itemId, article, tauxTva, customPrice, remise } = item;
  const back = () => setShown('line');
  const table = useTicketSelector((cart) => cart.tableNumber);
  // Null while tables aren't managed, even if the cart has a table: the texts below then speak of
  // an order.
  const number = tableManagementEnabled ? table : null;

  // Builds a handler and runs nothing yet, which is why the callers that have an argument to pass
  // on call the result at once with `()`. The change comes first; if it throws, the editing stays
  // open.
  const thenClose = (change: () => void) => () => {
    change();
    onClose();
  };

  // Reads the store at the moment of the press, as the cart may have changed since the last
  // render.
  function remove(): void {
    const { items: now, currentPendingTicketId } = ticketStore.getSnapshot();
    // A line with quantityOnHold doesn't count as the last one even when it stands alone, so it is
    // removed without a question about the order.
    const isLast = now.length === 1 && !item.quantityOnHold;
    // Money is checked before the stored order, so that the question about deleting isn't even
    // asked when the answer would be a refusal. A last line without a stored order is removed like
    // any other.
    if (isLast && hasMoney()) showError(t(whyNotDeleted()));
    else if (isLast && currentPendingTicketId) setShown('deleteOrder');
    else thenClose(() => ticketActions.removeItem(article.id, tauxTva, customPrice, remise, itemId))();
  }

  async function deleteOrder(): Promise<void> {
    const isDeleted = await supprimerCommande();
    // The cart was busy or its dishes have changed: no message, and the question stays open.
    if (isDeleted === undefined) return;
    if (!isDeleted) {
      // False can also come from a failed deletion, so money is asked about again to choose the
      // text.
      showError(t(hasMoney() ? whyNotDeleted() : 'common.error'));
      return;
    }
    // The number is the one from the render in which this handler was made, so the message can
    // still name the table after the cart was emptied.
    showInfo(number === null ? t('ticket.toast.orderDeleted') : t('ticket.toast.tableDeleted', { number }));
    onOrderDeleted();
  }

  function askForTable(units: number): void {
    const { tableNumber } = ticketStore.getSnapshot();
    // Caps what was typed: 5 units asked of a line of 3 move 3.
    if (tableNumber !== null) setTransfer({ source: tableNumber, quantity: Math.min(units, item.quantity) });
  }

  function startTransfer(): void {
    const { tableNumber } = ticketStore.getSnapshot();
    // A line of one unit or less skips the question. For 0.5 the 1 passed below is capped to 0.5,
    // so the whole line moves.
    if (!tableManagementEnabled || tableNumber === null) showError(t('ticket.toast.noSourceTable'));
    else if (item.quantity > 1) setIsCounting(true);
    else askForTable(1);
  }

  if (transfer) return <LineTransfer item={item} {...transfer} onClose={onClose} />;
  return (
    <>
      <ItemEditModal
        visible={shown === 'line'}
        onClose={onClose}
        selectedItem={item}
        modalQuantity={quantity}
        onQuantityChange={setQuantity}
        onSave={thenClose(() =>
          ticketActions.updateQuantity(article.id, quantity, tauxTva, customPrice, remise, itemId),
        )}
        onAddDiscount={() => setShown('discount')}
        onOfferItem={item.quantity === 1 ? thenClose(() => applyOffer(1)) : () => setShown('offer')}
        onTransferItem={startTransfer}
        onRemoveItem={remove}
        onChangeSuite={hasCourses ? () => setShown('course') : undefined}
        onAddNote={() => setShown('note')}
      />
      <QuantityModal
        visible={isCounting}
        article={article}
        initialQuantity={1}
        onConfirm={askForTable}
        onClose={() => setIsCounting(false)}
      />
      <OfferQuantityModal
        visible={shown === 'offer'}
        item={item}
        onConfirm={(count) => thenClose(() => applyOffer(count))()}
        onClose={back}
      />
      <DiscountModal
        visible={shown === 'discount'}
        item={item}
        onConfirm={(...discount) => thenClose(() => applyDiscount(...discount))()}
        onClose={back}
      />
      <TicketNoteModal
        visible={shown === 'note'}
        currentNote={item.commentaire}
        translationPrefix="ticket.components.ligneNote"
        maxLength={LIGNE_NOTE_MAX_LENGTH}
        onClose={onClose}
        onConfirm={(note) => thenClose(() => ticketActions.setItemNote({ itemId, note }))()}
      />
      <ChangeSuiteModal
        visible={shown === 'course'}
        items={items}
        currentNiveau={item.niveauSuite}
        libelleOf={SuiteService.getLibelle}
        onSelect={(niveau) => thenClose(() => ticketActions.changeItemSuite({ itemId, niveau }))()}
        onClose={onClose}
      />
      <ConfirmationDialog
        visible={shown === 'deleteOrder'}
        onClose={onClose}
        title={t(number === null ? 'ticket.dialogs.deleteOrder.title' : 'ticket.dialogs.deleteTable.title')}
        message={
          number === null
            ? t('ticket.dialogs.deleteOrder.message')
            : t('ticket.dialogs.deleteTable.messageWithNumber', { number })
        }
        iconColor="#FF9500"
        confirmText={t(
          number === null ? 'ticket.dialogs.deleteOrder.confirm' : 'ticket.dialogs.deleteTable.confirm',
        )}
        confirmButtonStyle="destructive"
        onConfirm={deleteOrder}
      />
    </>
  );
}
