/*
 * Shows the orders of one table as rows with time, cashier, number of articles and total, and
 * reports the operator's choice through callbacks. It keeps no state: the caller supplies the
 * orders and decides when the dialog is visible and when a merge is running. While one runs, the
 * rows' buttons are disabled and neither the backdrop nor a close request shuts the dialog, so it
 * stays until the caller hides it.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { formatTime } from '../../data/dates/dateTexts';
import { formatQuantite } from '../../data/formatQuantite';
import { formatMontant } from '../../data/money/formatMontant';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { Dialog } from '../../ui/Dialog';
import { AnswerButtons } from '../../ui/dialog_parts/AnswerButtons';
import { LabelWithHint } from '../../ui/LabelWithHint';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';

/**
 * What a row needs to know of an order; the caller has already counted the articles and added up
 * the total.
 */
export type CommandeResumee = {
  /**
   * Serves as the key of the row and is what `onOuvrir` gets, so it must differ between the
   * orders.
   */
  readonly id: string;
  /** Who took it. */
  readonly caissier: string | null;
  /**
   * The row shows its time of day without the date.
   */
  readonly dateCreation: Date;
  /**
   * It is formatted as a quantity and turned back into a number, because the translation takes a
   * numeric count.
   */
  readonly nbArticles: number;
  readonly total: number;
};

type Props = {
  visible: boolean;
  /**
   * Null leaves the place of the table in the title empty.
   */
  tableNumber: string | null;
  /**
   * The rows follow the order of this list; nothing is sorted here.
   */
  commandes: readonly CommandeResumee[];
  /** Only one of the discounts can stay. */
  remisesDifferentes: boolean;
  /** Nothing can be pressed meanwhile. */
  fusionEnCours: boolean;
  /**
   * Gets the id of the order, as the table alone wouldn't tell which of them is meant.
   */
  onOuvrir: (ticketId: string) => void;
  onFusionner: () => void;
  /**
   * Also called when the dialog is closed by the backdrop or a close request, so leaving without
   * an answer equals cancelling.
   */
  onAnnuler: () => void;
};

/** A table with several orders: one is opened, or all become one. */
export function DoublonTableDialog({
  visible,
  tableNumber,
  commandes,
  remisesDifferentes,
  fusionEnCours,
  onOuvrir,
  onFusionner,
  onAnnuler,
}: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  return (
    <Dialog
      visible={visible}
      level="question"
      width={520}
      share={0.92}
      title={t('ticket.components.doublonTable.title', { table: tableNumber ?? '' })}
      showCloseButton={false}
      closeOnBackdrop={!fusionEnCours}
      closeOnRequest={!fusionEnCours}
      onClose={onAnnuler}
      scrolls={false}
      actions={
        <AnswerButtons
          cancel={t('ticket.components.doublonTable.annuler')}
          onCancel={onAnnuler}
          confirm={t('ticket.components.doublonTable.fusionner')}
          onConfirm={onFusionner}
          running={fusionEnCours}
        />
      }
    >
      <View style={styles.texts}>
        <Text>{t('ticket.components.doublonTable.message')}</Text>
        {remisesDifferentes ? (
          <Text color={colors.warning}>{t('ticket.components.doublonTable.remisesDifferentes')}</Text>
        ) : null}
      </View>
      <ScrollView style={styles.list}>
        {commandes.map(({ id, caissier, dateCreation, nbArticles, total }) => (
          <View key={id} style={[styles.row, { borderColor: colors.border }]}>
            <LabelWithHint
              label={`${formatTime(dateCreation)} · ${caissier || t('ticket.components.doublonTable.serveurInconnu')}`}
              hint={`${t('ticket.components.doublonTable.articles', { count: Number(formatQuantite(nbArticles)) })} · ${formatMontant(total)}`}
              style={styles.order}
            />
            <Button
              variant="surface"
              disabled={fusionEnCours}
              title={t('ticket.components.doublonTable.ouvrir')}
              onPress={() => onOuvrir(id)}
            />
          </View>
        ))}
      </ScrollView>
    </Dialog>
  );
}

/**
 * The dialog itself doesn't scroll. The list may shrink but doesn't grow, so a long one scrolls by
 * itself between the message and the buttons, and a short one leaves no gap.
 */
const styles = StyleSheet.create({
  texts: { gap: spacing.sm, paddingHorizontal: spacing.md, paddingBottom: spacing.snug },
  list: { flexGrow: 0, flexShrink: 1 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.snug,
    borderTopWidth: 1,
  },
  order: { flex: 1 },
});
