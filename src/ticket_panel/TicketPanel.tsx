/*
 * Renders the open cart as a panel and turns taps on it into cart, table, course and payment
 * operations. The cart lives in ticketStore: selectors feed the rendering, while the handlers that
 * need its contents read a fresh snapshot. useTables and useCartPayment bring their operations and
 * dialogs; useStableActions joins these with the panel's own handlers in one object, used by the
 * child components and the imperative ref alike. Saving, paying, splitting and calling a course
 * all end in finish.
 */
import { memo, type ReactNode, type Ref, useEffect, useImperativeHandle } from 'react';
import { StyleSheet, View } from 'react-native';
import type { CartItem } from '../cart/CartItem';
import { cartOperation } from '../cart/operation/cartOperation';
import { useMayEmptyCart } from '../cart/operation/useMayEmptyCart';
import { ticketActions } from '../cart/ticketActions';
import { ticketStore } from '../cart/ticketStore';
import { useTicketSelector } from '../cart/useTicketSelector';
import { useTranslation } from '../i18n/useTranslation';
import { onceRead } from '../payment/dialog/successCard';
import { nextCourse } from '../tickets/sent/nextCourse';
import { useTheme } from '../ui/theme/useTheme';
import { ToastRoom } from '../ui/toasts/ToastRoom';
import { useToast } from '../ui/toasts/useToast';
import { useMessageDialog } from '../ui/useMessageDialog';
import { useStableActions } from '../ui/useStableActions';
import { useWindow } from '../ui/useWindow';
import { type CartDialog, CartDialogs } from './CartDialogs';
import { CartSummary } from './CartSummary';
import { CompactToggle } from './CompactToggle';
import { CourseBar } from './courses/CourseBar';
import { callCourse } from './courses/callCourse';
import { useCourses } from './courses/useCourses';
import { LiveTotalTicketActionButtons } from './LiveTotalTicketActionButtons';
import { LineEditing } from './line/LineEditing';
import type { TouchePave } from './NumericPad';
import { TicketNoteBar } from './notes/TicketNoteBar';
import { PanelKeypad } from './PanelKeypad';
import { panierVisible } from './panierVisible';
import { TicketLines } from './rows/TicketLines';
import { saisieApresTouche } from './saisieApresTouche';
import type { TicketPanelHandle } from './TicketPanelHandle';
import { TicketPanelHeader } from './TicketPanelHeader';
import { TableDialogs } from './table/TableDialogs';
import { tableSaisie } from './table/tableSaisie';
import { useTables } from './table/useTables';
import { useWhileAtTable } from './table/useWhileAtTable';
import { useCartPayment } from './useCartPayment';
import { useFoldedKeypad } from './useFoldedKeypad';
import { useWrongDate } from './useWrongDate';

type Props = {
  ref?: Ref<TicketPanelHandle>;
  /**
   * When false, the header names no table even if the cart has one, and the table button shows the
   * waiting orders whatever was typed.
   */
  tableManagementEnabled?: boolean;
  takeawayModeEnabled?: boolean;
  autoSelectDineInOnTable?: boolean;
  /** The cart was saved or paid. */
  onTicketSaved?: () => void;
  /** On which side of the screen it stands; "mobile" when it has the screen for itself. */
  ticketPosition?: 'left' | 'right' | 'mobile';
  /** Asks for the articles when the next sale begins; for "mobile" only. */
  onTabChange?: (tab: 'articles') => void;
  /** Whether the payment dialog is open. */
  onEncaissementModalVisibleChange?: (visible: boolean) => void;
  /**
   * Forces the small form, which a wide window with a tight keypad gets without it, and adds the
   * toggle for the articles.
   */
  compact?: boolean;
  /** In the compact form: the articles show instead of the whole ticket. */
  compactCollapsed?: boolean;
  onToggleCompact?: () => void;
  /**
   * Rendered only while compact and compactCollapsed both hold.
   */
  articlesSlot?: ReactNode;
};

/** The open cart: its lines, its table, and every way to save it or have it paid. */
export const TicketPanel = memo(function TicketPanel({
  ref,
  tableManagementEnabled = true,
  takeawayModeEnabled = true,
  autoSelectDineInOnTable = true,
  onTicketSaved,
  ticketPosition = 'right',
  onTabChange,
  onEncaissementModalVisibleChange,
  compact = false,
  compactCollapsed = true,
  onToggleCompact,
  articlesSlot = null,
}: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const toast = useToast();
  const { isWide, isSmallTablet } = useWindow();
  const { showMessage, showError, messageDialog } = useMessageDialog();
  const tableNumber = useTicketSelector((cart) => cart.tableNumber);
  const orderType = useTicketSelector((cart) => cart.orderType);
  const hasItems = useTicketSelector((cart) => cart.hasItems);
  const note = useTicketSelector((cart) => cart.note);
  // Null when courses don't apply: then the course bar is left out and callSuite does nothing.
  const suitesAppelees = useCourses(tableManagementEnabled);
  // One value names the open cart dialog, so showing another replaces it.
  const [dialogue, setDialogue] = useWhileAtTable<CartDialog>();
  const [ligne, setLigne] = useWhileAtTable<CartItem>();
  const keypad = useFoldedKeypad();
  // The keypad is rendered on a wide window only, so its tightness must not shrink a narrow one.
  const isSmall = compact || (isWide && keypad.isTight);

  // Tells the parent at once, then brings a mobile screen back to the articles. Deleting an order
  // and transferring dishes call onTicketSaved alone, so they leave the tab as it is.
  function finish(): void {
    onTicketSaved?.();
    // Whoever taps the card of a paid sale away taps no article that only comes into view there.
    if (ticketPosition === 'mobile') onceRead(() => onTabChange?.('articles'));
  }

  const tellWrongDate = useWrongDate(showMessage);
  const mayEmptyCart = useMayEmptyCart();

  // A tap during a running cart operation is dropped, not queued. The payment and the ref come
  // through here too, so the check holds for them as well.
  function openSeparation(): void {
    if (!cartOperation.isRunning()) setDialogue('separation');
  }

  const payment = useCartPayment({
    showError,
    onDateError: tellWrongDate,
    onPaid: finish,
    onSeparer: openSeparation,
  });
  const tables = useTables({
    tableManagementEnabled,
    takeawayModeEnabled,
    autoSelectDineInOnTable,
    showMessage,
    onDateError: tellWrongDate,
    onSaved: finish,
  });

  // The table actions are spread first, so a handler below would win over one of the same name.
  // TableDialogs gets this merged object in place of tables.actions.
  const actions = useStableActions({
    ...tables.actions,
    // Drops whatever the button passes: the first argument of askTable means "save afterwards",
    // and an event object there would count as true.
    askForTable: () => tables.actions.askTable(),
    openPayment: payment.openPayment,
    // Without a mode no payment starts by itself; openPayment above lets the ref pass one.
    pay: () => payment.openPayment(),
    payQuickly: () => payment.payQuickly(),
    // The ref offers this one as payQuickly, while the panel's own button uses the variant without
    // the flag.
    payInPassing: () => payment.payQuickly(true),
    editLine: setLigne,
    openActions: () => setDialogue('actions'),
    editNote: () => setDialogue('note'),
    openSeparation,

    callSuite(): void {
      // With courses 1 and 2 in the order and 1 already called, this is 2. A level of 0 counts as
      // nothing to call, just like null.
      const niveau = suitesAppelees && nextCourse(ticketStore.getSnapshot(), suitesAppelees);
      if (niveau)
        void callCourse({
          niveau,
          tableManagementEnabled,
          toast,
          onDateError: tellWrongDate,
          onSaved: finish,
        });
    },

    type(touche: TouchePave): void {
      // Read at the key press, not taken from the last render: two quick keys could otherwise both
      // extend the same old input, and one would be lost.
      const { numericInput, hasItems } = ticketStore.getSnapshot();
      // C has two meanings: after "12" it goes to saisieApresTouche like any other key; with
      // nothing typed and lines in the cart it asks whether to clear the cart.
      if (touche === 'C' && !numericInput && hasItems) {
        if (mayEmptyCart()) setDialogue('clear');
      } else ticketActions.setNumericInput(saisieApresTouche(numericInput, touche));
    },

    pressTable(): void {
      const { numericInput } = ticketStore.getSnapshot();
      // An empty input, or one with an x in it, isn't taken for a table number. It stays as typed
      // while the waiting orders show.
      if (!tableManagementEnabled || !numericInput || numericInput.includes('x')) {
        tables.actions.showWaitingOrders();
        return;
      }
      // The constant above keeps the digits, so the input can be wiped before the table opens. It
      // is wiped even if tableSaisie makes no table of it.
      ticketActions.clearNumericInput();
      const table = tableSaisie(numericInput);
      if (table) void tables.actions.openTable(table);
    },

    togglePave(): void {
      // isFolded still tells the state before the toggle, so the input is cleared when the pad
      // unfolds and kept when it folds.
      if (keypad.isFolded) ticketActions.clearNumericInput();
      keypad.toggle();
    },
  });

  // Some names differ from the actions behind them: openTableModal is askTable, openFloorPlan is
  // showFloorPlan, and payQuickly is payInPassing.
  useImperativeHandle(
    ref,
    () => ({
      openTable: actions.openTable,
      openTableModal: actions.askTable,
      deselectTable: actions.deselectTable,
      openPayment: actions.openPayment,
      openFloorPlan: actions.showFloorPlan,
      openSeparation: actions.openSeparation,
      saveTicket: actions.saveTicket,
      payQuickly: actions.payInPassing,
    }),
    [actions],
  );

  const { isPaying, paymentDialog } = payment;
  // Also runs on mount, so the parent learns the first state. The callback must return nothing:
  // React would take a returned function for the effect's cleanup.
  useEffect(() => onEncaissementModalVisibleChange?.(isPaying), [onEncaissementModalVisibleChange, isPaying]);

  // Watching orderType as well catches a takeaway order that is loaded while the mode is off. Once
  // the type is dineIn the condition fails, so the effect doesn't loop.
  useEffect(() => {
    if (!takeawayModeEnabled && orderType === 'takeAway') ticketActions.setOrderType('dineIn');
  }, [takeawayModeEnabled, orderType]);

  return (
    <View
      role="region"
      aria-label={t('cashier.tabs.ticket')}
      // Behind another tab it has no width.
      onLayout={({ nativeEvent }) => panierVisible.set(nativeEvent.layout.width > 0)}
      style={[
        styles.panel,
        { backgroundColor: colors.background, borderColor: colors.border },
        ticketPosition === 'right' && styles.atRight,
        ticketPosition === 'left' && styles.atLeft,
      ]}
    >
      <TicketPanelHeader
        compact={isSmall}
        tableManagementEnabled={tableManagementEnabled}
        tableNumber={tableNumber}
        orderType={orderType}
        takeawayModeEnabled={takeawayModeEnabled}
        onDeselectTable={actions.deselectTable}
        onOpenActions={actions.openActions}
      />
      {suitesAppelees && hasItems ? <CourseBar suitesAppelees={suitesAppelees} compact={isSmall} /> : null}
      <TicketNoteBar note={note} compact={isSmall} colors={colors} onPress={actions.editNote} />
      <TicketLines
        onActionPress={actions.editLine}
        suitesAppelees={suitesAppelees}
        isSmallTablet={isSmallTablet}
      />
      <ToastRoom />
      {hasItems ? <CartSummary compact={isSmall} /> : null}
      {compact ? <CompactToggle isCollapsed={compactCollapsed} onPress={onToggleCompact} /> : null}
      {compact && compactCollapsed ? articlesSlot : null}
      <View style={[styles.foot, !isWide && styles.apart]}>
        {isWide ? (
          <PanelKeypad
            visible={!keypad.isFolded}
            isTight={keypad.isTight}
            onToggle={actions.togglePave}
            tableManagementEnabled={tableManagementEnabled}
            onKey={actions.type}
          />
        ) : null}
        <LiveTotalTicketActionButtons
          tableManagementEnabled={tableManagementEnabled}
          compact={isSmall}
          suitesAppelees={suitesAppelees}
          onCallSuite={actions.callSuite}
          onSaveTicket={actions.saveTicket}
          onTablePress={actions.pressTable}
          onTableLongPress={actions.askForTable}
          onDeselectTable={actions.deselectTable}
          onEncaisser={actions.pay}
          onQuickPayment={actions.payQuickly}
        />
      </View>

      {ligne ? (
        <LineEditing
          item={ligne}
          tableManagementEnabled={tableManagementEnabled}
          hasCourses={suitesAppelees !== null}
          onClose={() => setLigne(null)}
          onOrderDeleted={() => onTicketSaved?.()}
        />
      ) : null}
      <CartDialogs
        shown={dialogue}
        onShow={setDialogue}
        tableManagementEnabled={tableManagementEnabled}
        takeawayModeEnabled={takeawayModeEnabled}
        onSeparer={actions.openSeparation}
        onSeparated={finish}
        onTransferApplied={() => onTicketSaved?.()}
        onCleared={keypad.reset}
        onDateError={tellWrongDate}
      />
      <TableDialogs {...tables} actions={actions} />
      {paymentDialog}
      {messageDialog}
    </View>
  );
});

/**
 * minHeight 0 lets the panel become lower than its content. The border is on the inner side: a
 * panel at the right has it on its left edge.
 */
const styles = StyleSheet.create({
  panel: { flex: 1, minHeight: 0 },
  apart: { paddingTop: 6 },
  foot: { gap: 6, paddingHorizontal: 6, paddingBottom: 6 },
  atRight: { borderLeftWidth: 2 },
  atLeft: { borderRightWidth: 2 },
});
