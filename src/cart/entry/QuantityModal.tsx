/*
 * Asks on a keypad how many units of an article are wanted. The outer component shows nothing
 * until it is visible and has an article; the inner one starts from a proposed quantity and passes
 * each key through quantityAfterKey. Confirming checks the text: a bad one brings up a message and
 * leaves the dialog open, a good one goes to onConfirm and then closes it.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { formatMontant } from '../../data/money/formatMontant';
import { useTranslation } from '../../i18n/useTranslation';
import { Dialog } from '../../ui/Dialog';
import { AnswerButtons } from '../../ui/dialog_parts/AnswerButtons';
import { AfficheurSaisie } from '../../ui/keypad/AfficheurSaisie';
import { NumericKeypadGrid } from '../../ui/keypad/NumericKeypadGrid';
import type { Touche } from '../../ui/keypad/touches';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useMessageDialog } from '../../ui/useMessageDialog';
import type { ArticleVendu } from '../ArticleVendu';
import { proposeQuantity, QUANTITE_MAX, quantityAfterKey } from './quantityEntry';

type Props = {
  visible: boolean;
  article: Pick<ArticleVendu, 'libelle' | 'nom' | 'prix' | 'prixType'> | null | undefined;
  /**
   * Missing or 0 proposes 1. The first digit typed replaces the proposal instead of joining it.
   */
  initialQuantity?: number;
  /** Gets a whole number from 1 to 99; `onClose` follows. */
  onConfirm: (quantity: number) => void;
  onClose: () => void;
};

/** Asks how many of an article. */
export function QuantityModal({ visible, article, ...others }: Props) {
  if (!visible || !article) return null;
  // State takes its initial value only on mounting, so the key forces a new entry when another
  // quantity is proposed.
  return <OpenQuantityModal key={others.initialQuantity} article={article} {...others} />;
}

/**
 * The outer component has already ruled out a missing article, so the inner one needn't check
 * again.
 */
type OpenProps = Omit<Props, 'visible' | 'article'> & { article: NonNullable<Props['article']> };

function OpenQuantityModal({ article, initialQuantity, onConfirm, onClose }: OpenProps) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { showError, messageDialog } = useMessageDialog();
  // Holds text rather than a number, together with the mark that tells a proposal from something
  // typed.
  const [entry, setEntry] = useState(() => proposeQuantity(initialQuantity));
  // One function for the life of the dialog. It starts from the latest entry and not from the one
  // of some render, so no key press is lost.
  const [typeKey] = useState(
    () => (touche: Touche) => setEntry((latest) => quantityAfterKey(latest, touche)),
  );

  function confirm(): void {
    // Leading zeros do no harm: "05" is read as 5.
    const quantity = Number.parseInt(entry.texte, 10);
    if (Number.isNaN(quantity) || quantity < 0) {
      showError(t('ticket.components.quantityModal.errors.invalidQuantity'));
    } else if (quantity > QUANTITE_MAX) {
      // Typed digits are capped at 99, so it takes a larger proposal to get here, such as an
      // initialQuantity of 150 confirmed as it stands.
      showError(t('ticket.components.quantityModal.errors.maxQuantity'));
    } else {
      // A typed 0 passes both checks and counts as 1. Only this branch closes the dialog, so after
      // an error the entry can be corrected.
      onConfirm(quantity || 1);
      onClose();
    }
  }

  // An empty nom gives way to libelle in the article's row, and an article of type 'gratuit' shows
  // a word in place of its price. The message dialog is rendered inside this one, where the errors
  // of confirm appear.
  return (
    <Dialog
      visible
      onClose={onClose}
      title={t('ticket.components.quantityModal.title')}
      width={400}
      actions={
        <AnswerButtons
          cancel={t('ticket.components.quantityModal.cancel')}
          onCancel={onClose}
          confirm={t('ticket.components.quantityModal.add')}
          onConfirm={confirm}
        />
      }
    >
      <View style={styles.content}>
        <View style={styles.article}>
          <Text variant="row" numberOfLines={2} style={styles.name}>
            {article.nom || article.libelle}
          </Text>
          <Text variant="amount">
            {article.prixType === 'gratuit'
              ? t('ticket.components.quantityModal.free')
              : formatMontant(article.prix)}
          </Text>
        </View>
        <Text variant="hint" color={colors.textSecondary}>
          {t('ticket.components.quantityModal.quantityLabel')}
        </Text>
        <AfficheurSaisie texte={entry.texte} />
        <NumericKeypadGrid onKeyPress={typeKey} />
      </View>
      {messageDialog}
    </Dialog>
  );
}

/**
 * The name takes the width that the price leaves and is cut after two lines, so a long one doesn't
 * push the price out.
 */
const styles = StyleSheet.create({
  content: { gap: spacing.sm },
  article: { flexDirection: 'row', alignItems: 'baseline', gap: spacing.snug },
  name: { flex: 1 },
});
