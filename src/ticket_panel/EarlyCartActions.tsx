/*
 * Offers a short list of actions on the cart: changing the order type, editing the note and
 * clearing the ticket. The order type is changed directly in the ticket store, while the other two
 * are handed to the parent. Whichever is chosen, the dialog closes first.
 */
import { useTranslation } from '../i18n/useTranslation';
import { ticketActions } from '../sale/cart/ticketActions';
import { useTicketSelector } from '../sale/cart/useTicketSelector';
import { Dialog } from '../ui/Dialog';
import { ActionRow } from '../ui/dialog_parts/ActionRow';
import { ModalSection } from '../ui/dialog_parts/ModalSection';

type Props = {
  visible: boolean;
  onClose: () => void;
  /**
   * When false, the row that changes the order type is left out.
   */
  takeawayModeEnabled: boolean;
  onEditNote: () => void;
  onClearTicket: () => void;
};

/** The first things that can be done with the whole cart. The dialog with all of them will take this one's place. */
export function EarlyCartActions({
  visible,
  onClose,
  takeawayModeEnabled,
  onEditNote,
  onClearTicket,
}: Props) {
  const { t } = useTranslation();
  // Any other order type counts as eating in, so the row then offers takeaway.
  const isTakeAway = useTicketSelector(({ orderType }) => orderType === 'takeAway');
  // Closing comes first because the action may open another dialog. Where a parent keeps one value
  // for the dialog shown, closing last would set it back to null and hide the new one.
  const thenClose = (act: () => void) => () => {
    onClose();
    act();
  };
  return (
    <Dialog visible={visible} onClose={onClose} title={t('modals.cartActions.sections.actions')}>
      <ModalSection>
        {takeawayModeEnabled ? (
          <ActionRow
            icon={isTakeAway ? 'restaurant-outline' : 'bag-handle-outline'}
            label={t(
              isTakeAway
                ? 'ticket.components.actionRail.actions.switchToDineIn'
                : 'ticket.components.actionRail.actions.switchToTakeaway',
            )}
            onPress={thenClose(() => ticketActions.setOrderType(isTakeAway ? 'dineIn' : 'takeAway'))}
          />
        ) : null}
        <ActionRow
          icon="create-outline"
          label={t('modals.cartActions.actions.addNote')}
          onPress={thenClose(onEditNote)}
        />
        <ActionRow
          icon="trash-outline"
          tone="danger"
          label={t('modals.cartActions.actions.clearTicket')}
          onPress={thenClose(onClearTicket)}
        />
      </ModalSection>
    </Dialog>
  );
}
