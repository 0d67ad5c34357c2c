/*
 * Lets the user pick a number of equal shares for one line and previews what a share comes to. The
 * outer component decides whether there is anything to ask, and the inner one holds the number
 * while the dialog is open. Nothing is divided here: the number goes to the caller through
 * `onConfirm`, and cancelling only closes.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getDeviseActive } from '../../../data/money/getDeviseActive';
import { useTranslation } from '../../../i18n/useTranslation';
import { Dialog } from '../../../ui/Dialog';
import { AnswerButtons } from '../../../ui/dialog_parts/AnswerButtons';
import { ModalSection } from '../../../ui/dialog_parts/ModalSection';
import { NumberStepper } from '../../../ui/dialog_parts/NumberStepper';
import { LabelWithHint } from '../../../ui/LabelWithHint';
import { Text } from '../../../ui/Text';
import { spacing } from '../../../ui/theme/spacing';
import type { PartItem } from '../PartItem';
import { computeArticlePart } from '../parts';
import { MOST_PARTS } from './MOST_PARTS';

type Props = {
  visible: boolean;
  onClose: () => void;
  item: PartItem | null | undefined;
  /** Gets the number of shares; `onClose` follows. */
  onConfirm: (shares: number) => void;
};

/** Asks in how many equal shares a line is paid. */
export function DivideLineModal({ visible, item, ...others }: Props) {
  // The inner component is mounted only while there is a line to divide, so its state is dropped
  // on closing and every opening starts again at two shares. A line that disappears while the
  // dialog is open closes it as well.
  return visible && item ? <OpenDivideLine item={item} {...others} /> : null;
}

function OpenDivideLine({ onClose, item, onConfirm }: Omit<Props, 'visible' | 'item'> & { item: PartItem }) {
  const { t } = useTranslation();
  // Starts at the stepper's minimum; one share would be no division. The stepper ends at
  // MOST_PARTS, so `count` stays between 2 and 20.
  const [count, setCount] = useState(2);
  const devise = getDeviseActive().symbole;
  // An article whose `nom` is empty is shown under its `libelle`. `total` is the amount of the
  // whole line, and the preview computes the share from it again whenever the count changes.
  const { article, total } = item;
  return (
    <Dialog
      visible
      onClose={onClose}
      title={t('modals.separationNote.divide.title')}
      closeLabel={t('modals.separationNote.divide.close')}
      width={400}
      share={0.9}
      actions={
        <AnswerButtons
          cancel={t('modals.separationNote.divide.cancel')}
          onCancel={onClose}
          confirm={t('modals.separationNote.divide.confirm', { count })}
          onConfirm={() => {
            // The number goes out before closing, because the caller forgets on `onClose` which
            // line was being divided.
            onConfirm(count);
            onClose();
          }}
        />
      }
    >
      <View style={styles.content}>
        <LabelWithHint
          label={article.nom || article.libelle}
          hint={t('modals.separationNote.divide.hint', { amount: total.toFixed(2), devise })}
        />
        <ModalSection title={t('modals.separationNote.divide.sectionLabel')}>
          <View style={styles.count}>
            <NumberStepper
              size="lg"
              surface="default"
              min={2}
              max={MOST_PARTS}
              value={count}
              onValueChange={setCount}
              decrementAccessibilityLabel={t('common.decrease')}
              incrementAccessibilityLabel={t('common.increase')}
            />
            <Text style={styles.preview}>
              {t('modals.separationNote.divide.preview', {
                count,
                amount: computeArticlePart(total, count).toFixed(2),
                devise,
              })}
            </Text>
          </View>
        </ModalSection>
      </View>
    </Dialog>
  );
}

const styles = StyleSheet.create({
  content: { gap: spacing.md },
  count: { gap: spacing.snug, padding: spacing.md },
  preview: { textAlign: 'center' },
});
