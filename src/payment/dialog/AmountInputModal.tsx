/*
 * Lets the operator type how much the guest gives, and hands the number to the caller on
 * confirmation. Key presses build up a text that is parsed on each draw; while it is empty, the
 * proposed amount counts and is displayed in its place. The payment mode decides which currency
 * symbol stands beside the number, but nothing is converted here, so the caller has to read the
 * amount in that mode's currency.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ModeChoisi } from '../../cart/paiements/PaymentEntry';
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { useTranslation } from '../../i18n/useTranslation';
import { Dialog } from '../../ui/Dialog';
import { AnswerButtons } from '../../ui/dialog_parts/AnswerButtons';
import { Icon } from '../../ui/Icon';
import { AfficheurSaisie } from '../../ui/keypad/AfficheurSaisie';
import { NumericKeypadGrid } from '../../ui/keypad/NumericKeypadGrid';
import {
  hasCents,
  RANGEES_DECIMAL,
  TOUCHE_DECIMALE,
  TOUCHE_RETOUR,
  type Touche,
} from '../../ui/keypad/touches';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { tint } from '../../ui/theme/tint';
import { useTheme } from '../../ui/theme/useTheme';
import { CurrencyConversionService } from '../currency/CurrencyConversionService';

type Props = {
  visible: boolean;
  /** Also called after a confirmation. */
  onClose: () => void;
  /** Gets an amount above 0, in the mode's currency. */
  onConfirm: (amount: number) => void;
  /**
   * Without a mode the heading leaves out its name, and the amount is labelled with the active
   * currency.
   */
  selectedMode?: ModeChoisi | null;
  /** A card pays at least this, and nothing less can be confirmed. */
  cardAmount?: number | null;
  /** Only shown: a guest may give more. */
  maxAmount?: number | null;
  /** Confirmed when nothing is typed. */
  currentAmount?: number | string | null;
};

/** Asks how much the guest gives. */
export function AmountInputModal({ visible, ...entry }: Props) {
  // Unmounting the inner component throws its state away, so each opening starts with nothing
  // typed. Merely hiding it would bring back the last guest's amount.
  return visible ? <OpenAmountInput {...entry} /> : null;
}

/**
 * Returns the text after one key press, or the same text when the key is refused. From "12" the
 * decimal key is accepted, but a text that already has a point refuses a second one, and once the
 * cents are there other keys are refused too. Deleting from an empty text leaves it empty.
 */
function typed(entry: string, touche: Touche): string {
  if (touche === TOUCHE_RETOUR) return entry.slice(0, -1);
  const isRefused = touche === TOUCHE_DECIMALE ? entry.includes('.') : hasCents(entry);
  return isRefused ? entry : entry + touche;
}

function OpenAmountInput({
  onClose,
  onConfirm,
  selectedMode: mode,
  maxAmount,
  cardAmount,
  currentAmount,
}: Omit<Props, 'visible'>) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // Kept as text, since a number would lose an unfinished entry such as "12." or the zero in
  // "12.0". Keys update it from its latest value, so two quick presses both count.
  const [entry, setEntry] = useState('');
  // Takes a number or a text such as "12.50". Null, undefined or anything that doesn't parse
  // becomes 0, which can't be confirmed.
  const proposed = Number.parseFloat(String(currentAmount)) || 0;
  // A typed "0" counts as 0 and doesn't fall back to the proposal, so it blocks the confirmation.
  // Deleting the last character makes the proposal count again: with 20 proposed, typing 5 gives
  // 5, and deleting it gives 20.
  const amount = entry ? Number.parseFloat(entry) || 0 : proposed;
  const foreign = mode ? CurrencyConversionService.getModePaiementCurrency(mode) : null;
  const { symbole } = getDeviseActive();
  // Asked separately from the lookup above, because a foreign-cash mode may have a currency that
  // isn't known. Then neither symbol is displayed, instead of the active one beside foreign money.
  const isForeign = CurrencyConversionService.isForeignCurrencyPayment(mode);
  return (
    <Dialog
      visible
      onClose={onClose}
      title={t('modals.amountInput.title')}
      width={400}
      share={0.9}
      actions={
        <AnswerButtons
          cancel={t('modals.amountInput.buttons.cancel')}
          onCancel={onClose}
          confirm={t('modals.amountInput.buttons.confirm')}
          disabled={amount <= 0 || amount < (cardAmount ?? 0)}
          onConfirm={() => {
            // The button is disabled at 0 and below the card amount: with 12 due by card, 11.99
            // can't be confirmed but 12 can. The amount goes out before the dialog is closed, so
            // the caller's onClose runs when the payment has already been handed over.
            onConfirm(amount);
            onClose();
          }}
        />
      }
    >
      <View style={styles.content}>
        <View style={styles.heading}>
          {mode ? (
            <View style={styles.mode}>
              <Icon name={mode.icone ?? 'card'} library={mode.library} size={20} color={colors.primary} />
              <Text variant="row" numberOfLines={1} style={styles.shrinks}>
                {t('modals.amountInput.modeLabel', { libelle: mode.libelle ?? '' })}
              </Text>
            </View>
          ) : null}
          {maxAmount && maxAmount > 0 ? (
            <Text variant="hint" color={colors.textSecondary} style={styles.shrinks}>
              {t(`modals.amountInput.${cardAmount ? 'cardHint' : 'maxHint'}`, {
                amount: maxAmount.toFixed(2),
                devise: symbole,
              })}
            </Text>
          ) : null}
        </View>
        <View style={styles.entry}>
          <View style={styles.grows}>
            <AfficheurSaisie
              texte={entry || proposed.toFixed(2)}
              attenue={!entry}
              avant={isForeign ? undefined : symbole}
            >
              {isForeign && foreign ? (
                <Text variant="amount" color={colors.textSecondary}>
                  {foreign.symbole || foreign.code}
                </Text>
              ) : null}
            </AfficheurSaisie>
          </View>
          <Touchable
            aria-label={t('modals.amountInput.clear')}
            onPress={() => setEntry('')}
            style={[styles.clear, { backgroundColor: tint(colors.error), borderColor: colors.error }]}
          >
            <Text variant="title" color={colors.error}>
              C
            </Text>
          </Touchable>
        </View>
        {foreign ? (
          <Text variant="hint" color={colors.textSecondary}>
            {t('modals.amountInput.currencyHint', { libelle: foreign.libelle })}
          </Text>
        ) : null}
        <NumericKeypadGrid
          rangees={RANGEES_DECIMAL}
          onKeyPress={(touche) => setEntry((latest) => typed(latest, touche))}
        />
      </View>
    </Dialog>
  );
}

/**
 * The mode grows and pushes the hint to the far side; when both don't fit, the hint wraps below
 * it. The clear button stretches to the height of the display, and is never lower than 56.
 */
const styles = StyleSheet.create({
  content: { gap: spacing.sm },
  heading: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing.snug },
  mode: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, flexShrink: 1, flexGrow: 1 },
  shrinks: { flexShrink: 1 },
  grows: { flex: 1 },
  entry: { flexDirection: 'row', gap: spacing.sm },
  clear: {
    width: 56,
    minHeight: 56,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: corners.card,
  },
});
