import { useState } from 'react';
import type { Cart } from '../../cart/Cart';
import { abandonnerPanier } from '../../cart/operation/abandonnerPanier';
import { cartOperation } from '../../cart/operation/cartOperation';
import { useMayEmptyCart } from '../../cart/operation/useMayEmptyCart';
import { hasUnstoredMoney } from '../../cart/paiements/hasUnstoredMoney';
import { paiementStore } from '../../cart/paiements/paiementStore';
import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import { useTranslation } from '../../i18n/useTranslation';
import { MultiCaisseSyncService } from '../../mesh/MultiCaisseSyncService';
import { tableHeldMessage } from '../../mesh/tableHeldMessage';
import { isInCart } from '../../payment/moves/ordersOfCart';
import { leftMoney, settleMoney } from '../../payment/moves/settleMoney';
import { tellOrderEnded } from '../../payment/moves/tellOrderEnded';
import { TicketLoadingService } from '../../payment/TicketLoadingService';
import { useDoublonTable } from '../../tables/useDoublonTable';
import { fusionnerCommentaires } from '../../tickets/orders/mergeOrders';
import { useTheme } from '../../ui/theme/useTheme';
import { useToast } from '../../ui/toasts/useToast';
import type { Message } from '../../ui/useMessageDialog';
import { enregistrerPanier } from '../operation/enregistrerPanier';
import { hasUnsavedTableChanges } from './hasUnsavedTableChanges';
import { tableSaisie } from './tableSaisie';
import { useOrderOpening } from './useOrderOpening';
import { useWhileAtTable } from './useWhileAtTable';

type Options = {
  readonly tableManagementEnabled: boolean;
  readonly takeawayModeEnabled: boolean;
  readonly autoSelectDineInOnTable: boolean;
  readonly showMessage: (message: Message) => void;
  readonly onDateError: () => void;
  /** The cart was stored and is empty. */
  readonly onSaved: () => void;
};

type Commande = { readonly id: string; readonly table: string | null };

/** What is being typed in the table dialog. */
type Saisie = {
  readonly texte: string;
  /** The cart waits for a table to be saved on. */
  readonly puisEnregistrer: boolean;
};

const cart = ticketStore.getSnapshot;

type ForNext = Partial<Pick<Cart, 'note' | 'remiseGlobale'>>;

/** A comment or discount chosen before anything else is for the guests whose order or table is chosen next. */
function chosenForNext(): ForNext {
  const { hasItems, tableNumber, currentPendingTicketId, note, remiseGlobale } = cart();
  return hasItems || tableNumber !== null || currentPendingTicketId ? {} : { note, remiseGlobale };
}

/** An order keeps its own discount. */
function addChosen({ note, remiseGlobale }: ForNext): void {
  if (note) ticketActions.setNote(fusionnerCommentaires(cart().note, note));
  if (remiseGlobale && !cart().remiseGlobale) ticketActions.setRemiseGlobale(remiseGlobale);
}

/** As its order names it: so other registers hold it, too. */
const named = (table: string) => TicketLoadingService.findPendingTicketForTable(table)?.table ?? table;

/** Every road from the ticket panel to a table or a waiting order, and away from it. */
export function useTables({ showMessage, onDateError, onSaved, ...settings }: Options) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const toast = useToast();
  const { choisirTicketSiDoublon, dialogDoublonProps } = useDoublonTable();
  const [saisie, setSaisie] = useState<Saisie | null>(null);
  const [fusion, setFusion] = useState<Commande | null>(null);
  const [shown, setShown] = useState<'waiting' | 'floorPlan' | null>(null);
  /** About the order in the cart: without that it has no answer. */
  const [question, setQuestion] = useWhileAtTable<Message>();

  const opening = useOrderOpening();
  const mayEmptyCart = useMayEmptyCart();

  /** False when the cart stays as it is, which the operator then knows. */
  function emptyCart(): boolean {
    if (!mayEmptyCart()) return false;
    abandonnerPanier();
    return true;
  }

  /** Stores what was changed in the open order, and empties the cart: the order can move then. */
  const leaveOrder = async (): Promise<boolean> =>
    hasUnsavedTableChanges(cart(), paiementStore.getSnapshot())
      ? enregistrerPanier({ tableManagementEnabled: settings.tableManagementEnabled, toast, onDateError })
      : emptyCart();

  /** Says so, too. */
  function isHeldElsewhere(table: string): boolean {
    const { locked, deviceName } = MultiCaisseSyncService.isTableLocked(table);
    if (locked) {
      const device = deviceName ?? '';
      showMessage(
        tableHeldMessage(
          t('ticket.dialogs.lockedTable.title'),
          t('ticket.components.pendingTickets.lockedError.message', { table, device }),
        ),
      );
    }
    return locked;
  }

  function serveAtTable(): void {
    const { autoSelectDineInOnTable, takeawayModeEnabled } = settings;
    if (autoSelectDineInOnTable && takeawayModeEnabled && cart().orderType !== 'dineIn')
      ticketActions.setOrderType('dineIn');
  }

  function openOrder({ id, table }: Commande, chosen = chosenForNext()): void {
    if (isInCart(id)) return;
    if (leftMoney(id)) void openWithMoney({ id, table }, chosen);
    else bringIntoCart({ id, table }, chosen);
  }

  /** Whoever gives the money back goes on to the table, which is free then. */
  async function openWithMoney(order: Commande, chosen: ForNext): Promise<void> {
    if (!(await settleMoney([order.id])) || (order.table && isHeldElsewhere(order.table))) return;
    await cartOperation.run(async () => {
      // An empty cart without a table doesn't show that it holds money: the next guest would pay with it.
      if (!order.table && !cart().hasItems) return;
      if (TicketLoadingService.findPendingTicketById(order.id)) bringIntoCart(order, chosen);
      else if (order.table && cart().hasItems) await takeTable(order.table);
    });
  }

  function bringIntoCart({ id, table }: Commande, chosen: ForNext): void {
    if (cart().hasItems || hasUnstoredMoney()) {
      setFusion({ id, table });
      return;
    }
    ticketActions.clearNumericInput();
    if (!table) TicketLoadingService.loadPendingTicketWithoutTable(id, opening);
    else if (!TicketLoadingService.loadPendingTicketForTable(table, { ...opening, ticketId: id })) {
      serveAtTable();
      ticketActions.setTable(table);
    }
    addChosen(chosen);
  }

  /** True when the cart has taken the table, which has no order yet. */
  async function takeTable(table: string, mayReplace = false): Promise<boolean> {
    const { annule, ticketId } = await choisirTicketSiDoublon(table, mayReplace ? undefined : leaveOrder);
    if (annule) return false;
    // Money without lines is for whatever comes next.
    const chosen = chosenForNext();
    const isOnlyMoney = !cart().hasItems && hasUnstoredMoney();
    if (mayReplace && !isOnlyMoney && !emptyCart()) return false;
    const order =
      TicketLoadingService.findPendingTicketById(ticketId) ??
      TicketLoadingService.findPendingTicketForTable(table);
    if (order) {
      openOrder(order, chosen);
      return false;
    }
    // An order without a table moves there with its lines; without them it stays where it is, and so does its money.
    if (!cart().hasItems && cart().currentPendingTicketId && !emptyCart()) return false;
    serveAtTable();
    ticketActions.clearNumericInput();
    ticketActions.setTable(table);
    addChosen(chosen);
    return true;
  }

  const askTable = (puisEnregistrer = false) => setSaisie({ texte: '', puisEnregistrer });

  async function save(): Promise<void> {
    const { tableManagementEnabled } = settings;
    const onOpenTableModal = () => askTable(true);
    if (await enregistrerPanier({ tableManagementEnabled, toast, onOpenTableModal, onDateError })) onSaved();
  }

  return {
    shown,
    saisie,
    fusion,
    question,
    dialogDoublonProps,
    actions: {
      showWaitingOrders: () => setShown('waiting'),
      showFloorPlan: () => setShown('floorPlan'),
      closeList: () => setShown(null),

      askTable,
      typeTable: (touche: string | number) =>
        setSaisie((avant) => avant && { ...avant, texte: touche === 'C' ? '' : `${avant.texte}${touche}` }),
      closeTableDialog: () => setSaisie(null),

      /** Takes the table that was typed, or this one that no key can write. */
      async confirmTable(enLettres?: string): Promise<void> {
        const typed = enLettres ?? tableSaisie(saisie?.texte ?? '');
        if (!typed) {
          setSaisie((avant) => avant && { ...avant, texte: '' });
          return;
        }
        const table = named(typed);
        if (isHeldElsewhere(table)) return;
        setSaisie(null);
        await cartOperation.run(async () => {
          if ((await takeTable(table)) && saisie?.puisEnregistrer && cart().hasItems) await save();
        });
      },

      async openTable(wanted: string, mayReplace = false): Promise<void> {
        const table = named(wanted);
        setShown(null);
        if (isHeldElsewhere(table)) return;
        await cartOperation.run(() => {
          ticketActions.clearNumericInput();
          return takeTable(table, mayReplace);
        });
      },

      async openWaitingOrder({ id, table }: Commande): Promise<void> {
        if (table && isHeldElsewhere(table)) return;
        setShown(null);
        await cartOperation.run(async () => openOrder({ id, table }));
      },

      async merge(): Promise<void> {
        await cartOperation.run(async () => {
          if (!fusion) return;
          setFusion(null);
          if (!TicketLoadingService.mergeCartWithPendingTicket(fusion.id, opening))
            tellOrderEnded(fusion.id, fusion.table);
        });
      },
      leaveOrder,
      cancelMerge: () => setFusion(null),
      closeQuestion: () => setQuestion(null),

      saveTicket: () => cartOperation.run(save),

      /** Asks first when the stored order would lose changes. */
      deselectTable(): void {
        if (cartOperation.isRunning()) return;
        const isStored = cart().currentPendingTicketId !== null;
        if (isStored && hasUnsavedTableChanges(cart(), paiementStore.getSnapshot())) {
          setQuestion({
            title: t('ticket.dialogs.deselectTable.title'),
            message: t('ticket.dialogs.deselectTable.message'),
            icon: 'warning-outline',
            iconColor: colors.primary,
            confirmText: t('ticket.dialogs.deselectTable.confirm'),
            confirmButtonStyle: 'destructive',
            onConfirm: emptyCart,
            cancelText: t('ticket.dialogs.deselectTable.cancel'),
            otherText: t('ticket.dialogs.deselectTable.send'),
            onOther: () => cartOperation.run(save),
          });
        } else if (isStored) emptyCart();
        else {
          // Nothing is stored yet: the lines stay, as a sale without a table.
          ticketActions.setTable(null);
          ticketActions.clearNumericInput();
        }
      },
    },
  };
}
