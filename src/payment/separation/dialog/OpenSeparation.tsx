/*
 * Runs the dialog in which a bill is split by article or by guest. The useSeparation hook holds
 * the choices and the amounts; this component turns them into tabs, rows and buttons and hands
 * each tap back to it. As soon as the hook has a part to pay, the payment dialog takes the place
 * of the choice, and the choice returns when that part is gone. A wide window shows the choice and
 * the chosen part side by side, a narrow one stacks choice, total and buttons.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { formatMontant } from '../../../data/money/formatMontant';
import { useTranslation } from '../../../i18n/useTranslation';
import { Button } from '../../../ui/Button';
import { ModalSection } from '../../../ui/dialog_parts/ModalSection';
import { NumberStepper } from '../../../ui/dialog_parts/NumberStepper';
import { Tabs } from '../../../ui/Tabs';
import { Text } from '../../../ui/Text';
import { spacing } from '../../../ui/theme/spacing';
import { useTheme } from '../../../ui/theme/useTheme';
import { useWindow } from '../../../ui/useWindow';
import { EncaissementModal } from '../../dialog/EncaissementModal';
import { consolidatePartItems } from '../parts';
import { ChoixRow } from './ChoixRow';
import { choixDeLigne } from './choixDeLigne';
import { DivideLineModal } from './DivideLineModal';
import { MOST_PARTS } from './MOST_PARTS';
import { SeparationDialog } from './SeparationDialog';
import { useSeparation } from './useSeparation';

type Props = { sourceId: string; onClose: () => void; onDateError?: (() => void) | undefined };

/** Chooses a part, has it paid, and comes back for the next one until nothing is left or the rest has to wait. */
export function OpenSeparation({ sourceId, onClose, onDateError }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { isWide } = useWindow();
  // `onClose` goes to the hook and is not called here: paying, holding the rest and closing the
  // frame all pass through the hook, which decides when the separation is over.
  const separation = useSeparation(sourceId, onClose);
  const { mode, isLocked, convivesTotal, convivesRestants, choix, selection, total, part } = separation;
  // Keeps the id and not the row, so that the line is looked up in the current `choix` at each
  // render. If it is no longer there, the divide dialog gets no item and shows nothing.
  const [dividedId, setDividedId] = useState<string | null>(null);

  // This return has to stay below all the hooks, since React needs them called in the same order
  // at each render. The component stays mounted meanwhile, so its state is still there after the
  // payment.
  if (part)
    return (
      <EncaissementModal
        visible
        currentPendingTicketId={sourceId}
        separationContext={part.context}
        onClose={separation.cancelPart}
        onValidate={separation.endPart}
        onDateError={onDateError}
      />
    );

  const isByArticle = mode === 'article';
  const amount = total.toFixed(2);
  // While the separation is locked, the mode in use stays enabled and the other can't be chosen:
  // locked in 'convives', only the 'article' tab is disabled.
  const tab = (value: typeof mode) => ({
    value,
    label: t(`modals.separationNote.modes.${value}`),
    disabled: isLocked && value !== mode,
  });
  const empty = (text: string) => (
    <Text variant="hint" color={colors.textSecondary} style={styles.empty}>
      {text}
    </Text>
  );

  // `selection.includes` compares by identity, so the hook has to select the very objects that are
  // in `choix`; equal copies would never look selected. The divide button appears only by article
  // and only on a line that isn't a share already, since a share carries `_sourceId`. By guest,
  // the number of guests is fixed once locked, and the progress is what has been settled: of 4
  // guests with 3 remaining, 1 has paid.
  const choice = (
    <ScrollView contentContainerStyle={styles.list}>
      {isByArticle ? null : (
        <View style={styles.convives}>
          <Text variant="row">{t('modals.separationNote.convives.count')}</Text>
          <NumberStepper
            min={2}
            max={MOST_PARTS}
            value={convivesTotal}
            disabled={isLocked}
            onValueChange={separation.changeConvives}
            decrementAccessibilityLabel={t('common.decrease')}
            incrementAccessibilityLabel={t('common.increase')}
          />
          <Text variant="hint" color={colors.textSecondary}>
            {t('modals.separationNote.convives.progress', {
              paid: convivesTotal - convivesRestants,
              total: convivesTotal,
            })}
          </Text>
        </View>
      )}
      <ModalSection {...(isByArticle && { title: t('modals.separationNote.sections.products') })}>
        {choix.map((row) => (
          <ChoixRow
            key={row.id}
            choix={row}
            selected={selection.includes(row)}
            onPress={() => separation.toggle(row.id)}
            onDivide={
              isByArticle && row.items[0]?._sourceId === undefined ? () => setDividedId(row.id) : undefined
            }
          />
        ))}
      </ModalSection>
    </ScrollView>
  );

  const partTotal = (
    <View style={styles.total}>
      <Text variant="row">{t('modals.separationNote.partTotal')}</Text>
      <Text variant="total">{formatMontant(total, { position: 'prefixe' })}</Text>
    </View>
  );
  // Only the first button depends on the selection; the rest can be paid or held with nothing
  // chosen. By guest, the plural title needs at least two rows, so an empty selection gets the
  // singular one, on a disabled button.
  const buttons = (
    <>
      <Button
        size="lg"
        title={
          isByArticle
            ? t('modals.separationNote.buttons.payPart', { amount })
            : selection.length > 1
              ? t('modals.separationNote.convives.payParts', { count: selection.length, amount })
              : t('modals.separationNote.convives.payOnePart', { amount })
        }
        disabled={total <= 0}
        onPress={separation.paySelection}
      />
      <View style={styles.others}>
        <Button
          size="lg"
          variant="surface"
          title={t('modals.separationNote.buttons.payRest')}
          onPress={separation.payRest}
          style={styles.other}
        />
        <Button
          size="lg"
          variant="surface"
          title={t('modals.separationNote.buttons.holdRest')}
          onPress={separation.holdRest}
          style={styles.other}
        />
      </View>
    </>
  );

  // By article, the part goes through the same consolidation that applyExtraction uses when it
  // takes the part off the order, and then becomes rows again. By guest, the selected rows are
  // listed as they are. Only the wide layout shows this list; in the narrow one, the marks in the
  // choice tell what is selected.
  const chosen = isByArticle ? consolidatePartItems(separation.partItems).map(choixDeLigne) : selection;
  // Closing the frame does the same as the button that holds the rest. `dividedId` is asserted in
  // `onConfirm` because the divide dialog is visible only while it is set.
  return (
    <SeparationDialog onClose={separation.holdRest}>
      <Tabs tabs={[tab('article'), tab('convives')]} value={mode} onChange={separation.changeMode} />
      {isWide ? (
        <View style={styles.columns}>
          <View style={styles.first}>{choice}</View>
          <View style={styles.second}>
            <ScrollView style={styles.part} contentContainerStyle={styles.list}>
              <ModalSection
                title={t(
                  isByArticle
                    ? 'modals.separationNote.sections.currentPart'
                    : 'modals.separationNote.convives.selectionTitle',
                )}
              >
                {chosen.length > 0
                  ? chosen.map((row) => <ChoixRow key={row.id} choix={row} />)
                  : empty(
                      t(
                        isByArticle
                          ? 'modals.separationNote.emptyPart'
                          : 'modals.separationNote.convives.emptySelection',
                      ),
                    )}
              </ModalSection>
            </ScrollView>
            {partTotal}
            {buttons}
          </View>
        </View>
      ) : (
        <>
          {choice}
          {partTotal}
          {buttons}
        </>
      )}
      <DivideLineModal
        visible={dividedId !== null}
        onClose={() => setDividedId(null)}
        item={choix.find(({ id }) => id === dividedId)?.items[0]}
        onConfirm={(shares) => separation.divide(dividedId!, shares)}
      />
    </SeparationDialog>
  );
}

/**
 * The columns share the width 3 to 2: of 1000 points beside the gap, 600 go to the choice and 400
 * to the part. `minHeight: 0` lets the part's list become smaller than its content and scroll, so
 * that the total and the buttons below it stay in view.
 */
const styles = StyleSheet.create({
  columns: { flex: 1, minHeight: 0, flexDirection: 'row', gap: spacing.lg },
  first: { flex: 3, minWidth: 0 },
  second: { flex: 2, minWidth: 0, minHeight: 0, gap: spacing.snug },
  part: { flex: 1, minHeight: 0 },
  list: { gap: spacing.snug },
  convives: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.snug },
  empty: { padding: spacing.md },
  total: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: spacing.sm,
  },
  others: { flexDirection: 'row', gap: spacing.snug },
  other: { flexGrow: 1, flexShrink: 1, paddingHorizontal: spacing.sm },
});
