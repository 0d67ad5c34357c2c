/*
 * Draws one ticket as a card to press: number, table and time on top, cashier and total below,
 * then the note. Since memo compares props by identity, a card is drawn again only for another
 * ticket object, another onPress or a change of theme. A list that renews just the changed tickets
 * therefore redraws just their cards.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { FieldsOf } from '../../data/copyFields';
import { formatDateTime } from '../../data/dates/dateTexts';
import { formatMontant } from '../../data/money/formatMontant';
import { Chip } from '../../ui/Chip';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';

type Props = {
  /**
   * A changed ticket must come as a new object; one altered in place would leave the old card
   * standing.
   */
  ticket: FieldsOf<'Ticket'>;
  /** Must stay the same function. */
  onPress: (ticket: FieldsOf<'Ticket'>) => void;
};

/** A ticket and what was noted on it. */
export const NoteRow = memo(({ ticket, onPress }: Props) => {
  const { colors } = useTheme();
  const { numero, table, dateCreation, caissier, totalTTC, commentaire } = ticket;
  // The chip is left out when the table is null or empty. The note is cut after two lines.
  return (
    <Touchable
      onPress={() => onPress(ticket)}
      style={[styles.card, { backgroundColor: colors.surface, borderColor: colors.borderLight }]}
    >
      <View style={styles.row}>
        <Text variant="row">{numero}</Text>
        {table ? <Chip icon="restaurant-outline" label={table} /> : null}
        <Text variant="hint" color={colors.textSecondary} style={styles.end}>
          {formatDateTime(dateCreation)}
        </Text>
      </View>
      <View style={styles.row}>
        <Icon name="person-outline" size={16} color={colors.textSecondary} />
        <Text variant="hint" color={colors.textSecondary} numberOfLines={1} style={styles.name}>
          {caissier}
        </Text>
        <Text variant="amount" style={styles.end}>
          {formatMontant(totalTTC, { position: 'prefixe' })}
        </Text>
      </View>
      <Text numberOfLines={2}>{commentaire}</Text>
    </Touchable>
  );
});

/**
 * The auto margin of end pushes time and total to the right edge, and name may shrink so that a
 * long cashier's name is cut instead of crowding out the total.
 */
const styles = StyleSheet.create({
  card: {
    gap: spacing.sm,
    marginTop: spacing.sm,
    padding: spacing.snug,
    borderRadius: corners.card,
    borderWidth: 1,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  name: { flexShrink: 1 },
  end: { marginLeft: 'auto' },
});
