/*
 * Shows the dialog of actions that concern the whole open cart, and swaps it for a note, discount
 * or table transfer screen when one of those is picked. The cart is read through selectors and
 * changed through ticketActions, so the only state kept here is which screen is up and which table
 * is being moved. The selected values also decide which rows are offered. Going back from a
 * sub-screen returns to the list of actions, while completing one closes everything through
 * `onClose`. Opening the drawer and printing leave the dialog open and report only to the console.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { OrderType } from '../../cart/TicketState';
import { ticketActions } from '../../cart/ticketActions';
import { useTicketSelector } from '../../cart/useTicketSelector';
import { useTranslation } from '../../i18n/useTranslation';
import { type DrawerOutcome, openDrawer } from '../../printing/openDrawer';
import { Dialog } from '../../ui/Dialog';
import { ActionRow } from '../../ui/dialog_parts/ActionRow';
import { ModalSection } from '../../ui/dialog_parts/ModalSection';
import { spacing } from '../../ui/theme/spacing';
import { CartDiscount } from '../discount/CartDiscount';
import { TicketNoteModal } from '../notes/TicketNoteModal';
import { TableTransfer } from '../table/TableTransfer';
import { DiscountSection } from './DiscountSection';
import { printNote } from './printNote';
import { RadioRow } from './RadioRow';

type Props = {
  visible: boolean;
  onClose: () => void;
  /**
   * When false, the cart counts as having no table here, even if it carries a table number.
   */
  tableManagementEnabled: boolean;
  /**
   * Decides whether the choice between dine-in and takeaway is offered.
   */
  takeawayModeEnabled: boolean;
  /**
   * Called on its own, without `onClose` after it, so closing the dialog is left to the parent.
   */
  onClearTicket: () => void;
  /** The order is on another table, and the cart is empty. `onClose` follows. */
  onTransferApplied: () => void;
  /** After `onClose`. */
  onSeparer: () => void;
};

/** What concerns the whole open cart rather than one of its lines. */
export function CartActionsModal({ visible, ...others }: Props) {
  // Unmounting while hidden drops the state of OpenCartActions, so each opening starts at the list
  // of actions with no transfer under way. Keeping it mounted would reopen it on the last
  // sub-screen.
  return visible ? <OpenCartActions {...others} /> : null;
}

/** Only the log tells how it went: the drawer and the paper speak for themselves. */
async function quietly(work: () => Promise<DrawerOutcome>, named: string): Promise<void> {
  // The press handlers don't wait for this promise, so a rejection has to end here or it would go
  // unhandled. 'done' and undefined pass without a message.
  try {
    const outcome = await work();
    if (outcome === 'noPrinter') console.warn('⚠️ Aucune imprimante de caisse configurée');
    // `named` is put straight after "l'", so it must be French, without an article, and start with
    // a vowel sound: 'ouverture du tiroir-caisse' gives "Échec de l'ouverture du tiroir-caisse".
    if (outcome === 'failed') console.warn(`⚠️ Échec de l'${named}`);
  } catch (error) {
    console.error(`❌ Erreur lors de l'${named}:`, error);
  }
}

function OpenCartActions({
  onClose,
  tableManagementEnabled,
  takeawayModeEnabled,
  onClearTicket,
  onTransferApplied,
  onSeparer,
}: Omit<Props, 'visible'>) {
  const { t } = useTranslation();
  // A transfer is not among these values: it is tracked by `source`, which has to remember a table
  // as well.
  const [shown, setShown] = useState<'actions' | 'note' | 'discount'>('actions');
  /** The table whose order is being moved. */
  const [source, setSource] = useState<string | null>(null);
  const table = useTicketSelector((cart) => cart.tableNumber);
  const orderType = useTicketSelector((cart) => cart.orderType);
  const note = useTicketSelector((cart) => cart.note);
  // A cart without a pending ticket id has not been stored yet. Printing the note and splitting
  // need a stored one; clearing is offered unless the cart is both stored and on a table.
  const isStored = useTicketSelector((cart) => cart.currentPendingTicketId !== null);
  // A total of 0 can still be split; an empty cart or a total of -5 can't.
  const canSplit = useTicketSelector((cart) => cart.hasItems && cart.total >= 0);
  // A negative subtotal hides the discounts unless one is already set, so that it can still be
  // changed or removed. With a subtotal of -5 the section is hidden when remiseGlobale is null and
  // shown otherwise.
  const canDiscount = useTicketSelector(
    ({ subtotal, remiseGlobale }) => subtotal >= 0 || remiseGlobale !== null,
  );
  const currentTable = tableManagementEnabled ? table : null;
  const back = () => setShown('actions');

  // The early returns start only here, after the last hook: React needs the same hooks in the same
  // order on each render, whichever screen is shown.
  if (shown === 'note')
    return (
      <TicketNoteModal
        visible
        currentNote={note}
        onClose={back}
        onConfirm={(text) => {
          ticketActions.setNote(text);
          onClose();
        }}
      />
    );
  if (shown === 'discount') return <CartDiscount onClose={back} onDone={onClose} />;
  // `source` is the table as it was when the row was pressed. The transfer screen therefore stays
  // up, with the same table, even if the cart's own table number changes meanwhile.
  if (source !== null)
    return (
      <TableTransfer
        source={source}
        onClose={() => setSource(null)}
        onTransferred={() => {
          // The parent hears of the transfer before the dialog closes, the order that the props
          // promise.
          onTransferApplied();
          onClose();
        }}
      />
    );

  const orderTypeRow = (value: OrderType, label: string, description: string) => (
    <RadioRow
      label={label}
      description={description}
      checked={orderType === value}
      onPress={() => {
        // Pressing the type that is already checked sets it again and closes the dialog too.
        ticketActions.setOrderType(value);
        onClose();
      }}
    />
  );
  return (
    <Dialog
      visible
      onClose={onClose}
      width={600}
      title={
        currentTable === null
          ? t('modals.cartActions.titleDirectSale')
          : t('modals.cartActions.titleTable', { number: currentTable })
      }
    >
      <View style={styles.sections}>
        {takeawayModeEnabled ? (
          <ModalSection title={t('modals.cartActions.sections.orderType')}>
            {orderTypeRow(
              'dineIn',
              t('modals.cartActions.orderType.dineIn'),
              t('modals.cartActions.orderType.dineInDescription'),
            )}
            {orderTypeRow(
              'takeAway',
              t('modals.cartActions.orderType.takeaway'),
              t('modals.cartActions.orderType.takeawayDescription'),
            )}
          </ModalSection>
        ) : null}
        <ModalSection title={t('modals.cartActions.sections.actions')}>
          <ActionRow
            icon="cash-outline"
            tone="primary"
            label={t('modals.cartActions.actions.openCashDrawer')}
            onPress={() => quietly(openDrawer, 'ouverture du tiroir-caisse')}
          />
          {isStored ? (
            <ActionRow
              icon="receipt-outline"
              tone="warning"
              label={t('modals.cartActions.actions.printNote')}
              onPress={() => quietly(printNote, 'impression de la note provisoire')}
            />
          ) : null}
          <ActionRow
            icon="create-outline"
            tone="secondary"
            label={t(note ? 'modals.cartActions.actions.editNote' : 'modals.cartActions.actions.addNote')}
            onPress={() => setShown('note')}
          />
          {currentTable === null ? null : (
            <ActionRow
              icon="swap-horizontal"
              tone="secondary"
              label={t('modals.cartActions.actions.transferTable')}
              onPress={() => setSource(currentTable)}
            />
          )}
          {isStored && canSplit ? (
            <ActionRow
              icon="git-branch-outline"
              tone="secondary"
              label={t('modals.separationNote.actionLabel')}
              onPress={() => {
                // Closes first, so that the parent starts the split with this dialog already asked
                // to go, as the props promise.
                onClose();
                onSeparer();
              }}
            />
          ) : null}
          {isStored && currentTable !== null ? null : (
            <ActionRow
              icon="trash-outline"
              tone="danger"
              label={t('modals.cartActions.actions.clearTicket')}
              onPress={onClearTicket}
            />
          )}
        </ModalSection>
        {canDiscount ? (
          <DiscountSection onChosen={onClose} onTypeDiscount={() => setShown('discount')} />
        ) : null}
      </View>
    </Dialog>
  );
}

const styles = StyleSheet.create({ sections: { gap: spacing.md } });
