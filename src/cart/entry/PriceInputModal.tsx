/*
 * Asks on a keypad for the unit price of an open-price article and hands it back with the article
 * and quantity. The outer component decides whether anything is shown; the inner one keeps the
 * typed text for as long as it is mounted. Each key passes through priceAfterKey, and priceOf
 * turns the text into a number, or into null, which blocks confirming. Closing unmounts the inner
 * component, so the next opening starts empty.
 */
import { memo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { formatMontant } from '../../data/money/formatMontant';
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { exactAmount } from '../../data/money/roundToStep';
import { useTranslation } from '../../i18n/useTranslation';
import { Dialog } from '../../ui/Dialog';
import { AnswerButtons } from '../../ui/dialog_parts/AnswerButtons';
import { AfficheurSaisie } from '../../ui/keypad/AfficheurSaisie';
import { NumericKeypadGrid } from '../../ui/keypad/NumericKeypadGrid';
import { RANGEES_SAISIE, type Touche } from '../../ui/keypad/touches';
import { Text } from '../../ui/Text';
import { corners } from '../../ui/theme/corners';
import { inkOnTint } from '../../ui/theme/inkOnTint';
import { spacing } from '../../ui/theme/spacing';
import { tint } from '../../ui/theme/tint';
import { useTheme } from '../../ui/theme/useTheme';
import type { ArticleVendu } from '../ArticleVendu';
import { emptyPrice, priceAfterKey, priceOf } from './priceEntry';

/**
 * A is the caller's own article type, which onConfirm gets back unchanged. memo would narrow it to
 * Article, hence the cast that makes the component generic again.
 */
type Props<A> = {
  visible: boolean;
  onClose: () => void;
  article: A | null;
  /** Gets the article and the quantity as they were given, and the price of one unit; `onClose` follows. */
  onConfirm: (article: A, quantity: number, price: number) => void;
  /**
   * Counts as 1 when left out. It is shown and multiplied here but can't be edited.
   */
  quantity?: number;
};

/** Asks for the price of an article that has none of its own. */
export const PriceInputModal = memo(function PriceInputModal({
  visible,
  article,
  ...others
}: Props<Article>) {
  // Stands before any state: the hooks are in OpenPriceInput, so this early return doesn't upset
  // their order.
  if (!visible || !article) return null;
  // Which way the money goes belongs to the entry, so another way starts anew.
  return <OpenPriceInput key={article.prixType} article={article} {...others} />;
}) as <A extends Article>(props: Props<A>) => React.ReactNode;

/**
 * The one field the dialog reads itself; everything else in the article just passes through.
 */
type Article = Pick<ArticleVendu, 'prixType'>;
type OpenProps = Omit<Props<Article>, 'visible' | 'article'> & { article: Article };

function OpenPriceInput({ article, quantity = 1, onConfirm, onClose }: OpenProps) {
  const theme = useTheme();
  const { t } = useTranslation();
  const isNegative = article.prixType === 'ouvert_negatif';
  // A refund starts as "-", so the digits typed after it already spell a negative number.
  const [entry, setEntry] = useState(() => emptyPrice(isNegative));
  // Kept in state to stay the same function on every render. It works on the latest entry, so
  // quick key presses build on each other. It also holds on to the first isNegative, which stays
  // right because a new prixType remounts the component through its key.
  const [typeKey] = useState(
    () => (touche: Touche) => setEntry((latest) => priceAfterKey(latest, touche, isNegative)),
  );
  // Null for "", "-", "0" and "1234567", the last being above the largest price. A refund typed as
  // "-12.5" gives -12.5, sign included.
  const price = priceOf(entry, isNegative);
  const tone = isNegative ? theme.colors.error : theme.colors.primary;
  const ink = isNegative ? theme.colors.error : inkOnTint(theme);

  // Text that is no number yet, such as "" or "-", counts as 0 in the total at the bottom. A price
  // of 12.5 with quantity 3 shows 37.5 there, while onConfirm still gets 12.5.
  return (
    <Dialog
      visible
      onClose={onClose}
      title={t('modals.priceInput.title')}
      width={400}
      actions={
        <AnswerButtons
          cancel={t('modals.priceInput.buttons.cancel')}
          onCancel={onClose}
          confirm={t('modals.priceInput.buttons.confirm')}
          disabled={price === null}
          onConfirm={() => {
            // The button is disabled in this case too; the check also narrows the type to a number
            // for onConfirm.
            if (price === null) return;
            onConfirm(article, quantity, price);
            onClose();
          }}
        />
      }
    >
      <View style={styles.content}>
        <AfficheurSaisie texte={entry || '0.00'} attenue={!entry} avant={getDeviseActive().symbole} />
        <NumericKeypadGrid rangees={RANGEES_SAISIE} onKeyPress={typeKey} />
        <View style={[styles.total, { backgroundColor: tint(tone) }]}>
          <Text variant="hint" style={styles.label}>
            {t('modals.priceInput.totalLabel', { count: quantity })}
          </Text>
          <Text variant="total" color={ink}>
            {formatMontant(exactAmount((Number.parseFloat(entry) || 0) * quantity))}
          </Text>
        </View>
      </View>
    </Dialog>
  );
}

const styles = StyleSheet.create({
  content: { gap: spacing.sm },
  total: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: spacing.snug,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.xs,
    borderRadius: corners.card,
  },
  label: { flexShrink: 1 },
});
