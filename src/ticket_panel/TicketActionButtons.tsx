/*
 * Draws the buttons for the whole cart in one of two layouts: a single table button while the cart
 * is empty, otherwise a row to save, call a course and handle the table above a row of two payment
 * buttons. Labels, colours and sizes follow from the props; what a tap does lies in the callbacks.
 * A running cart operation disables the buttons at once and dims them only if it lasts. Two size
 * tables with the same keys serve the normal and the compact form.
 */
import { memo } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useCartOperationRunning } from '../cart/operation/useCartOperationRunning';
import { useTranslation } from '../i18n/useTranslation';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';
import { Touchable } from '../ui/Touchable';
import { BALANCED } from '../ui/theme/BALANCED';
import { DISABLED_OPACITY } from '../ui/theme/DISABLED_OPACITY';
import { useTheme } from '../ui/theme/useTheme';
import { useRested } from '../ui/useRested';
import { useWindow } from '../ui/useWindow';

type Props = {
  hasItems: boolean;
  tableManagementEnabled: boolean;
  tableNumber: string | null;
  /** Orders that aren't paid yet. A house without tables sees them nowhere else. */
  waitingOrders?: number;
  /** More is taken back than sold. */
  isRefund?: boolean;
  onSaveTicket: () => void;
  onTablePress: () => void;
  onTableLongPress: () => void;
  onDeselectTable: () => void;
  onEncaisser: () => void;
  onQuickPayment: () => void;
  /** The mode of the one-tap payment. */
  defaultPaymentModeLabel?: string;
  onCallSuite?: () => void;
  /**
   * Shows the call button only together with a `suiteCallNext` that isn't null.
   */
  suiteCallVisible?: boolean;
  /** The course that a call would ask for. */
  suiteCallNext?: number | null;
  suiteCallBusy?: boolean;
  isMobile?: boolean;
  compact?: boolean;
};

/** The notice of an unknown code looks for it. Apart, because react-native's types don't know it. */
const ENDS_SALE = { dataSet: { endsSale: '' } };

/** What can be done with the whole cart: save it, call its next course, choose its table, have it paid. */
export const TicketActionButtons = memo(function TicketActionButtons({
  hasItems,
  tableManagementEnabled,
  tableNumber,
  waitingOrders = 0,
  isRefund = false,
  onSaveTicket,
  onTablePress,
  onTableLongPress,
  onDeselectTable,
  onEncaisser,
  onQuickPayment,
  defaultPaymentModeLabel = 'Espèces',
  onCallSuite,
  suiteCallVisible = false,
  suiteCallNext = null,
  suiteCallBusy = false,
  isMobile = true,
  compact = false,
}: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // Disables the buttons from the first moment, so that a second tap finds them closed. The
  // dimming below waits 400, and its `&& isRunning` ends it together with the operation, whatever
  // the delayed value still says.
  const isRunning = useCartOperationRunning();
  // Most operations are over before the eye sees it.
  const isSlow = useRested(isRunning, 400) && isRunning;
  // A table number counts only where tables are managed. This decides both the text of the save
  // button and whether the last button of the row leaves the table or chooses one.
  const isOpenTable = tableManagementEnabled && tableNumber !== null;
  // Both tables have the same shape, so everything below reads `sizes` without asking again which
  // form is drawn.
  const sizes = compact ? compactSizes : normalSizes;
  // Shared by both payment buttons. The first one sets its own `style` after the spread, which
  // must stay in that order or its icon and text would no longer stand side by side.
  const payment = { color: colors.primary, disabled: isRunning, style: sizes.payment };

  // From here on null means that there is no call button. The test is against null, so a course
  // numbered 0 would still be offered.
  const course = suiteCallVisible ? suiteCallNext : null;
  // The row is crowded only when the third button is there: at 1024 wide with a course to call it
  // is, at 1200 it isn't. `useWindow()` stands on the left because a hook must run on every
  // render, also when no course is waiting.
  const isCrowded = useWindow().width < 1200 && course !== null;

  const button = (label: string, color: string, onPress: (() => void) | undefined) => (
    <FirstRowButton
      label={label}
      color={color}
      onPress={onPress}
      sizes={sizes}
      isCrowded={isCrowded}
      disabled={isRunning}
    />
  );
  // Two waiting orders add " (2)" to the text; with none the brackets are left out.
  const onHold = t('ticket.actions.onHold') + (waitingOrders > 0 ? ` (${waitingOrders})` : '');
  // One button for two kinds of house: with tables it chooses one and knows a long press, without
  // them it leads to the waiting orders and has no long press. In an empty cart it takes the
  // height of both rows.
  const table = (color: string) => (
    <FirstRowButton
      label={tableManagementEnabled ? t('ticket.actions.selectTable') : onHold}
      color={color}
      disabled={isRunning}
      onPress={onTablePress}
      onLongPress={tableManagementEnabled ? onTableLongPress : undefined}
      sizes={sizes}
      style={hasItems ? null : sizes.alone}
    />
  );

  // Must stay below the hooks, which have to run in the same order whether the cart is empty or
  // not.
  if (!hasItems) return <View style={[styles.row, isSlow && styles.busy]}>{table(colors.primary)}</View>;
  return (
    <View style={isSlow && styles.busy}>
      <View style={styles.row}>
        <View {...ENDS_SALE} style={styles.inRow}>
          {button(
            t(isOpenTable ? 'ticket.actions.sendToProduction' : 'ticket.actions.putOnHold'),
            colors.primary,
            onSaveTicket,
          )}
          {course !== null ? (
            <FirstRowButton
              label={t('ticket.components.suites.callSuite', { niveau: course })}
              color="#e0a23b"
              disabled={suiteCallBusy || isRunning}
              onPress={onCallSuite}
              sizes={sizes}
              isCrowded={isCrowded}
              style={suiteCallBusy && styles.busy}
            />
          ) : null}
        </View>
        {isOpenTable
          ? button(t('ticket.actions.deselectTable'), colors.error, onDeselectTable)
          : table(colors.secondary)}
      </View>
      <View {...ENDS_SALE} style={[styles.row, sizes.payments]}>
        <PaymentButton {...payment} onPress={onEncaisser} style={[sizes.payment, styles.beside]}>
          <Icon
            name={isRefund ? 'arrow-back-circle-outline' : 'wallet-outline'}
            size={compact ? 16 : 20}
            color={colors.onPrimary}
          />
          <Text numberOfLines={1} color={colors.onPrimary} style={[styles.label, sizes.paymentText]}>
            {t(isRefund ? 'ticket.actions.refund' : 'ticket.actions.payment')}
          </Text>
        </PaymentButton>
        <PaymentButton {...payment} onPress={onQuickPayment}>
          <Text numberOfLines={1} color={colors.onPrimary} style={[styles.label, sizes.paymentText]}>
            {t(isRefund ? 'ticket.actions.quickRefund' : 'ticket.actions.quickPayment')}
          </Text>
          <Text
            numberOfLines={1}
            color={colors.onPrimary}
            style={[styles.mode, compact ? sizes.modeText : isMobile ? mobileModeText : sizes.modeText]}
          >
            {defaultPaymentModeLabel}
          </Text>
        </PaymentButton>
      </View>
    </View>
  );
});

type FirstRowProps = {
  label: string;
  color: string;
  disabled: boolean;
  onPress: (() => void) | undefined;
  onLongPress?: (() => void) | undefined;
  sizes: typeof normalSizes;
  /** Three of them share a narrow panel. */
  isCrowded?: boolean;
  style?: object | null | false | undefined;
};

/**
 * `press` gathers `disabled` and both handlers for the `Touchable`. `style` comes last so that it
 * wins: `alone` can raise the minimum height from 48 to 109 only because of that.
 */
function FirstRowButton({ label, color, sizes, isCrowded = false, style, ...press }: FirstRowProps) {
  const { colors } = useTheme();
  return (
    <Touchable
      {...press}
      meaning={label}
      style={[styles.button, sizes.button, isCrowded && styles.crowded, { backgroundColor: color }, style]}
    >
      <Text
        numberOfLines={2}
        color={colors.onPrimary}
        style={[styles.label, BALANCED, sizes.text, isCrowded && sizes.crowdedText]}
      >
        {label}
      </Text>
    </Touchable>
  );
}

type PaymentProps = {
  color: string;
  disabled: boolean;
  onPress: () => void;
  style: StyleProp<ViewStyle>;
  children: React.ReactNode;
};

/**
 * Here the colour comes after `style`, so a background passed in `style` has no effect.
 */
function PaymentButton({ color, style, ...press }: PaymentProps) {
  return <Touchable {...press} style={[styles.button, style, { backgroundColor: color }]} />;
}

/**
 * The keypad above must not move under the finger when the first line comes, a course can be called or the cart is
 * saved: a button is as high with two lines of text as with one, and that of an empty cart takes the room of both rows.
 */
const normalSizes = StyleSheet.create({
  button: { minHeight: 48, paddingVertical: 4, borderRadius: 12 },
  text: { fontSize: 16, lineHeight: 18 },
  crowdedText: { fontSize: 14, lineHeight: 17 },
  alone: { minHeight: 109, marginBottom: 5 },
  payments: { paddingVertical: 5 },
  payment: { minHeight: 56, paddingVertical: 5, borderRadius: 12 },
  paymentText: { fontSize: 16, lineHeight: 20 },
  modeText: { fontSize: 14, lineHeight: 17 },
});

/**
 * Used only when the form is mobile and not compact; `compact` is asked first and wins over
 * `isMobile`.
 */
const mobileModeText = { fontSize: 12, lineHeight: 15 };

/**
 * The heights depend on each other. Here 39 for the first row and 3 + 43 + 3 for the payments make
 * the 88 of `alone`; in the normal sizes 48 + 5 + 56 + 5 make 114, which is 109 plus the margin of
 * 5. Two lines of text fit as well: 2 × 15 + 2 × 4 is 38, below 39. Whoever changes one number has
 * to redo the sums.
 */
const compactSizes: typeof normalSizes = StyleSheet.create({
  button: { minHeight: 39, paddingVertical: 4, borderRadius: 10 },
  text: { fontSize: 13, lineHeight: 15 },
  crowdedText: { fontSize: 13, lineHeight: 15 },
  alone: { minHeight: 88, marginBottom: 0 },
  payments: { paddingVertical: 3 },
  payment: { minHeight: 43, paddingVertical: 8, borderRadius: 10 },
  paymentText: { fontSize: 13, lineHeight: 15 },
  modeText: { fontSize: 10, lineHeight: 12 },
});

/**
 * `inRow` uses `contents` so that the wrapper can carry the `endsSale` mark while its buttons are
 * laid out as if they stood directly in the row. In `crowded`, `flexBasis` replaces the equal
 * widths that `flex: 1` gives, and the cast is there because the style types don't accept
 * `min-content`.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 6 },
  inRow: { display: 'contents' },
  button: { flex: 1, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 6 },
  label: { fontWeight: '600', textAlign: 'center' },
  mode: { opacity: 0.8, textAlign: 'center' },
  beside: { flexDirection: 'row', gap: 8 },
  busy: { opacity: DISABLED_OPACITY },
  // By the length of their texts, and none breaks a word.
  crowded: { flexBasis: 'auto', minWidth: 'min-content' as never, paddingHorizontal: 4 },
});
