/*
 * Draws one waiting order as a card that can be pressed: a bar coloured by urgency, then the table
 * or number with the amount, an optional comment, and the time with the number of lines. It keeps
 * no state and runs no timer, so the time moves on when the parent hands in a new `now`.
 * `lockedBy` greys the card and puts the other register's name where the time was, but a press
 * still reports the id: what happens to a locked order is up to `onPress`.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { getElapsedParts } from '../getElapsedParts';
import { getUrgencyColor } from '../getUrgencyColor';
import { CARD_HEIGHT, CARD_MARGIN } from './cardGrid';
import type { WaitingOrder } from './readWaitingOrders';

/**
 * `createdAt` is left out because the card counts from `changedAt` alone.
 */
type Props = Omit<WaitingOrder, 'createdAt'> & {
  width: number;
  /** The register that holds the order's table, if another one does. */
  lockedBy: string | undefined;
  /** To which its time is counted. */
  now: number;
  /**
   * It takes the id so that one function can serve all cards. A new function at each render would
   * defeat the `memo` below.
   */
  onPress: (id: string) => void;
};

/** Every order that waits has the same beginning. */
const formatTicketNumber = (numero: string) => numero.replace(/^00-/, '');

/** An order that waits: its table, what it comes to, and since when nothing has happened to it. */
export const PendingTicketCard = memo(function PendingTicketCard({
  id,
  numero,
  table,
  montant,
  lignes,
  commentaire,
  changedAt,
  width,
  lockedBy,
  now,
  onPress,
}: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // Compared with undefined and not by truth, so a register with an empty name still locks the
  // card.
  const isLocked = lockedBy !== undefined;
  const ink = isLocked ? colors.textSecondary : colors.text;
  const hint = isLocked ? colors.error : colors.textSecondary;
  // Both times are milliseconds. An order left alone for 660,000 ms reads 11 min and gets the
  // orange bar; a `changedAt` slightly ahead of `now` reads 0 s.
  const { value, unit } = getElapsedParts(now - changedAt);
  return (
    <Touchable
      onPress={() => onPress(id)}
      style={[
        styles.card,
        { width, borderColor: colors.border, backgroundColor: colors.surface },
        isLocked && styles.locked,
      ]}
      pressedStyle={{ opacity: isLocked ? 0.46 : 0.92 }}
    >
      <View
        style={[
          styles.bar,
          { backgroundColor: isLocked ? colors.textSecondary : getUrgencyColor(now - changedAt) },
        ]}
      />
      <View style={styles.content}>
        <View style={styles.line}>
          {isLocked ? <Icon name="lock-closed" size={14} color={colors.error} /> : null}
          <Text variant="row" numberOfLines={1} color={ink} style={styles.title}>
            {table
              ? t('ticket.components.pendingTickets.tableLabel', { table })
              : `#${formatTicketNumber(numero)}`}
          </Text>
          <Text variant="row" color={ink} style={styles.amount}>
            {montant.toFixed(2)}
          </Text>
        </View>
        {/* Whose order it is: who collects a cake knows no number. */}
        {commentaire ? (
          <Text variant="hint" numberOfLines={1} color={ink}>
            {commentaire}
          </Text>
        ) : null}
        <View style={styles.line}>
          <Icon name={isLocked ? 'lock-open-outline' : 'time-outline'} size={14} color={hint} />
          <Text variant="hint" numberOfLines={1} color={hint} style={styles.title}>
            {isLocked ? lockedBy : `${value} ${t(`ticket.components.pendingTickets.units.${unit}`)}`}
          </Text>
          <Icon name="list-outline" size={14} color={colors.textSecondary} />
          <Text variant="hint" color={colors.textSecondary}>
            {lignes}
          </Text>
        </View>
      </View>
    </Touchable>
  );
});

/**
 * The height is a minimum, since a comment adds a line. `minWidth: 0` lets a long title shrink and
 * be cut off instead of pushing the amount out. A locked card already stands at 0.5 opacity, which
 * is why its pressed opacity has to lie below that.
 */
const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    minHeight: CARD_HEIGHT,
    margin: CARD_MARGIN,
    overflow: 'hidden',
    borderWidth: 1,
    borderRadius: corners.card,
  },
  locked: { opacity: 0.5 },
  bar: { width: 4 },
  content: { flex: 1, minWidth: 0, justifyContent: 'center', padding: spacing.sm },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  title: { flex: 1, minWidth: 0 },
  amount: { fontWeight: '700', fontVariant: ['tabular-nums'] },
});
