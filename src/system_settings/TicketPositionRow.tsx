/*
 * Lets the user choose the side of the ticket from two small drawings of the sale screen. Both
 * tiles draw the same parts in the same order, and only the direction of the row differs. The
 * choice is held by the parent: value marks the current tile, and onChange reports the other side
 * when it is pressed.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { corners } from '../ui/theme/corners';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';
import { PictureTile } from './PictureTile';
import { RowLabel } from './rows/RowLabel';

/**
 * Each side is a stored value, a React key and the end of a translation key at once, so renaming
 * one affects all three.
 */
const SIDES = ['left', 'right'] as const;

/**
 * value is any string, while onChange gives only 'left' or 'right'. With a value that is neither,
 * no tile is marked and both can be chosen.
 */
type Props = { value: string; onChange: (side: (typeof SIDES)[number]) => void };

/** On which side of the sale screen the ticket stands. */
export function TicketPositionRow({ value, onChange }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // Used twice: as the visible title and as the name of the radio group, which screen readers need
  // to tell what the two tiles decide.
  const label = t('settings.system.ticketPosition.label');
  return (
    <View style={styles.row}>
      <RowLabel title={label} />
      <View role="radiogroup" aria-label={label} style={styles.tiles}>
        {SIDES.map((side) => (
          <PictureTile
            key={side}
            label={t(`settings.system.ticketPosition.${side}`)}
            isCurrent={side === value}
            onChoose={() => onChange(side)}
          >
            <View
              style={[
                styles.screen,
                side === 'right' && styles.mirrored,
                { backgroundColor: colors.surfaceVariant, borderColor: colors.border },
              ]}
            >
              <View style={[styles.ticket, { backgroundColor: colors.primary }]} />
              <View style={styles.buttons}>
                {[0, 1, 2, 3, 4, 5].map((button) => (
                  <View key={button} style={[styles.button, { backgroundColor: colors.surfaceTertiary }]} />
                ))}
              </View>
            </View>
          </PictureTile>
        ))}
      </View>
    </View>
  );
}

/**
 * row-reverse moves the ticket, which comes first, to the right edge without a second layout. The
 * six buttons start at 30% each, so three share a line as long as two gaps fit into the remaining
 * 10%; flexGrow then fills the line, which gives two lines of three.
 */
const styles = StyleSheet.create({
  row: { gap: spacing.snug, padding: spacing.md },
  tiles: { flexDirection: 'row', gap: spacing.snug },
  screen: {
    flexDirection: 'row',
    height: 72,
    gap: spacing.sm,
    padding: spacing.sm,
    borderRadius: corners.control,
    borderWidth: 1,
  },
  mirrored: { flexDirection: 'row-reverse' },
  ticket: { width: '30%', borderRadius: spacing.xs },
  buttons: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignContent: 'stretch', gap: spacing.xs },
  button: { flexGrow: 1, flexBasis: '30%', borderRadius: spacing.xs },
});
