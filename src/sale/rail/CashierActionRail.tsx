/*
 * Draws the operator's shortcuts as a scrolling column of tiles and carries out what a tap on one
 * of them asks for. The tiles arrive already filtered and ordered; a system tile finds its handler
 * in a table keyed by action id, while a discount tile applies its own discount to the cart. A
 * handler goes to a cart hook or a parent callback, or opens a dialog whose state lives here. The
 * table transfer has its own state beside the shared one, because it must also remember the table
 * it starts from.
 */
import { memo, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import { CashSessionDialog } from '../../cash_session/CashSessionDialog';
import { useTranslation } from '../../i18n/useTranslation';
import { texteDeRemise } from '../../payment_modes/texteDeRemise';
import { CartDiscount } from '../../ticket_panel/discount/CartDiscount';
import { TicketNoteModal } from '../../ticket_panel/notes/TicketNoteModal';
import { TableTransfer } from '../../ticket_panel/table/TableTransfer';
import { useCashierActions } from '../../ticket_panel/useCashierActions';
import { useTheme } from '../../ui/theme/useTheme';
import { useToast } from '../../ui/toasts/useToast';
import { ArticleSearchModal } from '../search/ArticleSearchModal';
import { ActionRailConfigModal } from './config/ActionRailConfigModal';
import { RAIL_WIDTH } from './RAIL_WIDTH';
import type { RailShortcut } from './RailShortcut';
import { RailTile } from './RailTile';
import type { SystemActionId } from './SYSTEM_ACTIONS';

type Props = {
  /**
   * The border goes on the inner edge: a rail on the left has it on its right, and the other way
   * round.
   */
  side: 'left' | 'right';
  /**
   * Drawn in the order given, with each `key` used as the React key, so keys must not repeat.
   */
  shortcuts: readonly RailShortcut[];
  /** Offers the tile that configures the others. */
  canConfigure: boolean;
  /**
   * The rail does not reload `shortcuts` itself, so new tiles appear only once the parent passes
   * them.
   */
  onConfigSaved: () => void;
  onOpenFloorPlan: () => void;
  /** Opens the splitting of the open order's bill. */
  onSeparer: () => void;
  onToggleCatalogEdit: () => void;
  catalogEditActive: boolean;
};

/**
 * A single value stands for all four, so opening one of them closes whichever was open.
 */
type Dialogue = 'search' | 'discount' | 'note' | 'cashSession';

/** The cashier's shortcuts, one tap each. */
export const CashierActionRail = memo(function CashierActionRail({
  side,
  shortcuts,
  canConfigure,
  onConfigSaved,
  onOpenFloorPlan,
  onSeparer,
  onToggleCatalogEdit,
  catalogEditActive,
}: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { showError, showSuccess } = useToast();
  const { openDrawer, reprintLast, printNote, applyRemise, toggleOrderType } = useCashierActions();
  const [dialogue, setDialogue] = useState<Dialogue | null>(null);
  /** The table whose order is being moved. */
  const [source, setSource] = useState<string | null>(null);
  const close = () => setDialogue(null);

  // Typed as a full `Record`, so an id added to `SystemActionId` does not compile until it has a
  // handler here.
  const presses: Record<SystemActionId, () => void> = {
    // While the catalog is being edited a tap on search does nothing, although the tile is not
    // dimmed for it.
    search: () => (catalogEditActive ? undefined : setDialogue('search')),
    open_drawer: openDrawer,
    reprint_last: reprintLast,
    print_note: printNote,
    table_transfer() {
      // Read from the store at the moment of the tap, so the rail needs no subscription to the
      // cart. With no table there is nothing to move, and the operator gets an error in place of
      // the dialog.
      const { tableNumber } = ticketStore.getSnapshot();
      if (tableNumber === null) showError(t('modals.cartActions.errors.noSourceTable'));
      else setSource(tableNumber);
    },
    manual_discount: () => setDialogue('discount'),
    toggle_order_type: toggleOrderType,
    separate_note: onSeparer,
    ticket_note: () => setDialogue('note'),
    cash_session: () => setDialogue('cashSession'),
    floor_plan: onOpenFloorPlan,
    catalog_edit: onToggleCatalogEdit,
  };

  return (
    <ScrollView
      style={[
        styles.rail,
        side === 'left' ? styles.atLeft : styles.atRight,
        { backgroundColor: colors.surface, borderColor: colors.border },
      ]}
      contentContainerStyle={styles.tiles}
    >
      {shortcuts.map((tile) =>
        tile.kind === 'system' ? (
          <RailTile
            key={tile.key}
            icon={tile.icon}
            label={t(tile.labelKey, '')}
            disabled={tile.disabled}
            active={tile.action === 'catalog_edit' ? catalogEditActive : undefined}
            onPress={presses[tile.action]}
          />
        ) : (
          <RailTile
            key={tile.key}
            icon={tile.icon}
            label={tile.label}
            value={`-${texteDeRemise(tile.remise)}`}
            onPress={() => {
              applyRemise(tile.remise);
              showSuccess(t('ticket.components.actionRail.remiseApplied', { name: tile.label }));
            }}
          />
        ),
      )}
      {canConfigure ? <ConfigureTile onSaved={onConfigSaved} /> : null}

      <ArticleSearchModal visible={dialogue === 'search'} onClose={close} />
      {dialogue === 'discount' ? <CartDiscount onClose={close} /> : null}
      {dialogue === 'note' ? (
        <TicketNoteModal
          visible
          currentNote={ticketStore.getSnapshot().note}
          onClose={close}
          onConfirm={(note) => {
            // Only confirming writes the note; `onClose` alone leaves the ticket as it was.
            ticketActions.setNote(note);
            close();
          }}
        />
      ) : null}
      {source === null ? null : (
        <TableTransfer
          source={source}
          onClose={() => setSource(null)}
          onTransferred={() => setSource(null)}
        />
      )}
      <CashSessionDialog visible={dialogue === 'cashSession'} onClose={close} />
    </ScrollView>
  );
});

/** Its dialog goes with it: the next operator, who comes with a badge, may not have the right. */
function ConfigureTile({ onSaved }: { onSaved: () => void }) {
  const { t } = useTranslation();
  // Held in this component and not in the rail: when `canConfigure` turns false the state is
  // dropped with the tile, so the dialog does not reappear open when the right comes back.
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <RailTile
        isAdd
        icon="add"
        label={t('ticket.components.actionRail.add')}
        onPress={() => setIsOpen(true)}
      />
      <ActionRailConfigModal visible={isOpen} onClose={() => setIsOpen(false)} onSaved={onSaved} />
    </>
  );
}

const styles = StyleSheet.create({
  rail: { flex: 1, width: RAIL_WIDTH },
  atLeft: { borderRightWidth: 1 },
  atRight: { borderLeftWidth: 1 },
  tiles: { gap: 6, padding: 4 },
});
