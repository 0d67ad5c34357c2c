/*
 * Lets a discount be typed on a keypad and works out on each render what it takes off and what is
 * left. The chosen type and the typed text are the only state; value, discount and new total are
 * derived from them, so they can't disagree. Keys pass through a clamp that knows the base amount,
 * and changing the type starts the entry over. Confirming hands the result to the caller and then
 * closes. A narrow and a wide window get different layouts around the same buttons, display and
 * key handler.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { formatMontant } from '../../data/money/formatMontant';
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { Dialog } from '../../ui/Dialog';
import { AnswerButtons } from '../../ui/dialog_parts/AnswerButtons';
import { AfficheurSaisie } from '../../ui/keypad/AfficheurSaisie';
import { NumericKeypadGrid } from '../../ui/keypad/NumericKeypadGrid';
import { RANGEES_SAISIE, type Touche } from '../../ui/keypad/touches';
import { Text } from '../../ui/Text';
import { corners } from '../../ui/theme/corners';
import { inkOnTint } from '../../ui/theme/inkOnTint';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useWindow } from '../../ui/useWindow';
import { getDialogPanelMaxHeight } from '../../ui/window/getDialogPanelMaxHeight';
import type { DiscountLabels } from './DiscountLabels';
import { DiscountTypeButtons } from './DiscountTypeButtons';
import {
  clampDiscountInput,
  computeDiscount,
  DISCOUNT_TYPE_PERCENT,
  type DiscountType,
  discountEntryValue,
} from './discountArithmetic';

type Props = {
  visible: boolean;
  onClose: () => void;
  /** What the discount is taken from, VAT included. */
  baseAmount?: number;
  /** What is being discounted, in two texts. */
  headerPrimary: string;
  headerSecondary: string;
  initialType?: DiscountType;
  /**
   * The text as if it had been typed, such as "10"; empty when there is nothing to propose.
   */
  initialValue?: string;
  labels: DiscountLabels;
  /** `onClose` follows. */
  onConfirm: (result: DiscountResult) => void;
};

/**
 * The discount as typed, along with what it comes to on the base amount.
 */
export type DiscountResult = {
  readonly type: DiscountType;
  /** Percentage points or an amount. */
  readonly value: number;
  /**
   * Not rounded: 33 % of 7.80 is 2.574.
   */
  readonly discountAmount: number;
  /**
   * Rounded to what can be paid: with steps of 0.05, the 5.226 left of 7.80 becomes 5.25. Base
   * less `discountAmount` therefore needn't equal it.
   */
  readonly newTotal: number;
};

/** Types a discount as a percentage or as an amount, and shows what it leaves to pay. */
export function DiscountEntryDialog({ visible, ...others }: Props) {
  // Leaving the inner component out while hidden drops its state, so an abandoned entry isn't
  // there at the next opening.
  if (!visible) return null;
  // State takes its initial values only on mounting. The key mounts a new entry when another
  // discount is proposed while the dialog is open.
  return <OpenDiscountEntry key={`${others.initialType} ${others.initialValue}`} {...others} />;
}

function OpenDiscountEntry({
  onClose,
  baseAmount = 0,
  headerPrimary,
  headerSecondary,
  initialType = DISCOUNT_TYPE_PERCENT,
  initialValue = '',
  labels,
  onConfirm,
}: Omit<Props, 'visible'>) {
  const theme = useTheme();
  const { colors } = theme;
  const window = useWindow();
  // The first key replaces a discount that is only proposed: a 2 after "10" would give everything away.
  const [{ type, entry }, setTyped] = useState({ type: initialType, entry: initialValue, isProposed: true });
  const isPercent = type === DISCOUNT_TYPE_PERCENT;
  const unit = isPercent ? '%' : getDeviseActive().symbole;
  const value = discountEntryValue(entry);
  // The preview shows `adjustedDiscount`, the base less the rounded total, so that its figures add
  // up: 7.80 - 2.55 = 5.25. The caller gets the exact `discountAmount` of 2.574 instead.
  const { discountAmount, newTotal, adjustedDiscount } = computeDiscount(entry, type, baseAmount);
  // Nothing can be taken off what is given back to a guest.
  const takesOff = value > 0 && baseAmount >= 0;
  const ink = inkOnTint(theme);

  // Works from the latest state rather than from the rendered one, so two quick keys both count.
  // The clamp returns the old entry for a key that would go past the limit: with 10 % typed, a
  // further 1 leaves 10. While the discount is only proposed, it starts from an empty entry.
  const typeKey = (key: Touche) =>
    setTyped(({ type, entry, isProposed }) => ({
      type,
      entry: clampDiscountInput(isProposed ? '' : entry, key, type, baseAmount),
      isProposed: false,
    }));
  // The entry is dropped because its figure means something else in the other unit, and may exceed
  // that unit's limit: 50 is a valid percentage but too much off 12.35. Pressing the type already
  // chosen clears it as well.
  const types = (
    <DiscountTypeButtons
      labels={labels}
      type={type}
      onChoose={(chosen) => setTyped({ type: chosen, entry: '', isProposed: false })}
    />
  );
  // An empty entry shows as a dimmed 0, while a 0 that was typed is a non-empty string and isn't
  // dimmed.
  const display = (
    <AfficheurSaisie texte={`${entry || 0} ${unit}`} attenue={!entry} taille={window.isWide ? 32 : 28} />
  );
  const dialog = {
    visible: true,
    onClose,
    title: labels.title,
    actions: (
      <AnswerButtons
        cancel={labels.cancel}
        onCancel={onClose}
        confirm={labels.apply}
        disabled={!takesOff}
        onConfirm={() => {
          // The button is disabled unless `takesOff` holds, so the value is above zero and the
          // base isn't negative here. A base of zero still passes, which lets a percentage be set.
          onConfirm({ type, value, discountAmount, newTotal });
          onClose();
        }}
      />
    ),
  };

  // On a narrow window nothing scrolls and the keypad fills the height that is left. The preview
  // therefore keeps its place and its fixed height even when nothing is taken off, dimmed and with
  // the base as total; otherwise the keys would shift under the finger at the first digit.
  if (!window.isWide) {
    return (
      <Dialog
        {...dialog}
        width={450}
        height={getDialogPanelMaxHeight(window.height, window.width)}
        scrolls={false}
      >
        <View style={styles.phone}>
          <View>
            <Text variant="row" numberOfLines={1}>
              {headerPrimary}
            </Text>
            <Text variant="hint" color={colors.textSecondary} numberOfLines={1}>
              {headerSecondary}
            </Text>
          </View>
          {types}
          {display}
          <View style={[styles.preview, !takesOff && styles.nothingOff]}>
            <Text variant="amount" color={colors.error}>
              {takesOff ? `-${adjustedDiscount.toFixed(2)}` : '-'}
            </Text>
            <Text variant="amount" color={ink}>
              {formatMontant(takesOff ? newTotal : baseAmount)}
            </Text>
          </View>
          <NumericKeypadGrid fills rangees={RANGEES_SAISIE} onKeyPress={typeKey} />
        </View>
      </Dialog>
    );
  }
  // On a wide window the preview stands in the column beside the keypad, so it can appear only
  // once there is something to take off.
  return (
    <Dialog {...dialog} width={800}>
      <View style={styles.columns}>
        <View style={styles.column}>
          <View style={[styles.panel, { backgroundColor: colors.surfaceVariant }]}>
            <Text variant="row">{headerPrimary}</Text>
            <Text variant="hint" color={colors.textSecondary}>
              {headerSecondary}
            </Text>
          </View>
          <SectionLabel text={labels.typeSection} />
          {types}
          {takesOff ? (
            <View style={[styles.panel, { backgroundColor: colors.surfaceVariant }]}>
              <Row label={labels.previewBase}>
                <Text variant="row">{formatMontant(baseAmount)}</Text>
              </Row>
              <Row label={labels.previewDiscount}>
                <Text variant="row" color={colors.error}>
                  {labels.formatDiscountValue({
                    amount: adjustedDiscount.toFixed(2),
                    value: entry,
                    isPercent,
                  })}
                </Text>
              </Row>
              <View style={[styles.rule, { backgroundColor: colors.border }]} />
              <Row label={labels.previewNew}>
                <Text variant="total" color={ink}>
                  {formatMontant(newTotal)}
                </Text>
              </Row>
            </View>
          ) : null}
        </View>
        <View style={[styles.divider, { backgroundColor: colors.borderLight }]} />
        <View style={styles.column}>
          <SectionLabel text={isPercent ? labels.valueSectionPercent : labels.valueSectionAmount} />
          {display}
          <NumericKeypadGrid rangees={RANGEES_SAISIE} onKeyPress={typeKey} />
        </View>
      </View>
    </Dialog>
  );
}

function SectionLabel({ text }: { text: string }) {
  const { colors } = useTheme();
  return (
    <Text variant="hint" color={colors.textSecondary}>
      {text}
    </Text>
  );
}

/**
 * Label and amount share a line when they fit; the row wraps, so a long amount moves below its
 * label.
 */
function Row({ label, children }: { label: string; children: React.ReactNode }) {
  return (
    <View style={styles.row}>
      <Text variant="hint">{label}</Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  phone: {
    flex: 1,
    gap: spacing.sm,
    justifyContent: 'space-between',
    paddingHorizontal: spacing.md,
    paddingBottom: spacing.md,
  },
  preview: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', height: 28 },
  nothingOff: { opacity: 0.35 },
  columns: { flexDirection: 'row', gap: spacing.md },
  column: { flex: 1, gap: spacing.snug },
  divider: { width: 1 },
  panel: { gap: spacing.xs, padding: spacing.snug, borderRadius: corners.card },
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: spacing.snug,
  },
  rule: { height: 1, marginVertical: spacing.xs },
});
