/*
 * Shows a dialog about one table: the details of its order when the state names a ticket,
 * otherwise a line that it is free. The amount comes with the state that is passed in, while the
 * opening time, operator and item count are read from the realm by ticket id. Without an order
 * from that query, the opening time and operator rows are simply missing.
 */
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { formatTime } from '../../data/dates/dateTexts';
import { formatQuantite } from '../../data/formatQuantite';
import { formatMontant } from '../../data/money/formatMontant';
import { remembered } from '../../data/remembered';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { resumerCommande } from '../../tickets/orders/mergeOrders';
import { Dialog } from '../../ui/Dialog';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import type { EtatTable } from './EtatTable';
import { nomDuServeur } from './listerServeurs';

type Props = { codeTable: string; etat: EtatTable | undefined; onClose: () => void };

/** Tells of one table without opening it. */
export function FloorPlanTableSheet({ codeTable, etat, onClose }: Props) {
  const { t } = useTranslation();
  return (
    <Dialog
      visible
      onClose={onClose}
      width={420}
      share={0.9}
      title={t('floorPlan.sheet.title', { table: codeTable })}
    >
      {etat?.ticketId ? (
        <Order ticketId={etat.ticketId} montant={etat.montant} />
      ) : (
        <Text>{t('floorPlan.sheet.free')}</Text>
      )}
    </Dialog>
  );
}

function Order({ ticketId, montant }: { ticketId: string; montant: number }) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // Kept for as long as the ticket id stays the same, so that useRemembered isn't handed a new
  // question on each render.
  const question = useMemo(
    () =>
      remembered(['Ticket', 'LigneTicket', 'Utilisateur'], (realm) => {
        const ticket = realm.find('Ticket', ticketId);
        // A ticket that is no longer found gives null, which the optional accesses below cope
        // with.
        if (!ticket) return null;
        const { utilisateur } = ticket;
        // The operator is optional on a ticket; nomDuServeur is called only when there is one.
        return { ...resumerCommande(ticket), serveur: utilisateur && nomDuServeur(utilisateur) };
      }),
    [ticketId],
  );
  const order = useRemembered(question);
  const openedAt = order && formatTime(order.dateCreation);
  const rows = [
    [t('floorPlan.sheet.amount'), formatMontant(montant)],
    [t('floorPlan.sheet.openedAt'), openedAt],
    [t('floorPlan.sheet.server'), order?.serveur],
    [t('floorPlan.sheet.itemCount'), formatQuantite(order?.nbArticles)],
  ];
  // A row whose value is empty is left out together with its label. The translated labels serve as
  // keys, so no two of them may read the same in a language.
  return rows.map(([label, value]) =>
    value ? (
      <View key={label} style={[styles.row, { borderColor: colors.borderLight }]}>
        <Text color={colors.textSecondary}>{label}</Text>
        <Text variant="row">{value}</Text>
      </View>
    ) : null,
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    gap: spacing.md,
    paddingVertical: spacing.snug,
    borderTopWidth: 1,
  },
});
