/*
 * Draws one open table as a button with its number, the count of its orders if there are several,
 * and a second line for the holder or the time. The props are first boiled down to an ink, a
 * holder and a waiting time, and the text and the edge follow from these. The waiting time is
 * taken from the clock during render, so the chip has to be rendered again for it to move on.
 */
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import type { ThemeColors } from '../../ui/theme/colors';
import { useTheme } from '../../ui/theme/useTheme';
import { useMinutes } from '../../ui/useMinutes';
import { getElapsedParts } from '../getElapsedParts';
import { getUrgencyColor } from '../getUrgencyColor';

/**
 * Seconds have no entry, because timeText returns before it looks one up.
 */
const UNITS = { min: 'minutes', h: 'hours', d: 'days' } as const;

type Props = {
  tableNumber: string;
  onPress: (tableNumber: string) => void;
  showTimeElapsed?: boolean;
  /** Milliseconds since 1970. */
  lastModified?: number | null;
  /** Another register holds the table; it can't be opened here. */
  locked?: boolean;
  lockedBy?: string | null;
  nbTickets?: number;
  /** For fingers. */
  grand?: boolean;
};

/** An open table: how many orders it has, and how long ago it was last served, or who holds it. */
export const TableChip = memo(function TableChip({
  tableNumber,
  onPress,
  showTimeElapsed = false,
  lastModified = null,
  locked = false,
  lockedBy = null,
  nbTickets = 1,
  grand = false,
}: Props) {
  const { colors, isDarkMode } = useTheme();
  const { t } = useTranslation();
  // Null stands for "no time to show", whether it wasn't asked for or isn't known. The tests below
  // compare with null, so a time of 0 still counts as one.
  const shownSince = showTimeElapsed ? lastModified : null;
  // Called on each render, as a hook must be; the argument tells whether the chip needs the
  // minutes at all.
  useMinutes(shownSince !== null);

  // Also sets the colour of the edge, so a chip that shows no time has no urgency either.
  const waited = shownSince === null ? null : Date.now() - shownSince;

  function timeText(milliseconds: number): string {
    const { value, unit } = getElapsedParts(milliseconds);
    // Takes in negative times too, as when another register's clock runs ahead: getElapsedParts
    // falls back to seconds for them.
    if (unit === 's') return t('ticket.components.tableChip.lessThanOneMin');
    // Just the largest unit is told, rounded down: 90 minutes give 1 and the word for hours.
    // Minutes alone get a space before their word.
    return `${value}${unit === 'min' ? ' ' : ''}${t(`ticket.components.tableChip.${UNITS[unit]}`)}`;
  }

  const ink = locked ? colors.textSecondary : colors.text;
  // A name without a lock is ignored. A lock without a name leaves the second line to the time, if
  // there is one.
  const holder = locked ? lockedBy : null;
  const sizes = grand ? large : normal;
  return (
    <Touchable
      disabled={locked}
      onPress={() => onPress(tableNumber)}
      style={[
        styles.chip,
        sizes.chip,
        {
          borderColor: edgeOf({ colors, locked, nbTickets, waited }),
          backgroundColor: locked
            ? `${colors.textSecondary}${isDarkMode ? '30' : '15'}`
            : `${colors.primary}${isDarkMode ? '60' : '10'}`,
        },
        locked && styles.locked,
      ]}
    >
      <Text numberOfLines={2} color={ink} style={[styles.label, sizes.label]}>
        {t('ticket.components.tableChip.tablePrefix')} {tableNumber}
        {nbTickets > 1 ? ` ×${nbTickets}` : ''}
      </Text>
      {holder || waited !== null ? (
        <Text numberOfLines={1} color={ink} style={holder ? sizes.holder : sizes.time}>
          {holder || timeText(waited!)}
        </Text>
      ) : null}
    </Touchable>
  );
});

type Edge = { colors: ThemeColors; locked: boolean; nbTickets: number; waited: number | null };

/** The longer a table waits, the warmer its edge. */
function edgeOf({ colors, locked, nbTickets, waited }: Edge): string {
  // The order of the tests decides: a lock hides everything else, and several orders hide the
  // waiting time. Two orders left for 30 minutes get the warning colour, not the red of a single
  // one.
  if (locked) return colors.textSecondary;
  if (nbTickets > 1) return colors.warning;
  // Whole minutes count: 10 minutes and 59 seconds are still green, 11 minutes are orange and 21
  // are red.
  return waited === null ? colors.primary : getUrgencyColor(waited);
}

const styles = StyleSheet.create({
  chip: { justifyContent: 'center', alignItems: 'center', paddingHorizontal: 12, borderWidth: 2 },
  label: { fontWeight: '600', textAlign: 'center' },
  locked: { opacity: 0.6 },
});

const normal = StyleSheet.create({
  chip: { minHeight: 32, borderRadius: 12 },
  label: { fontSize: 12, lineHeight: 14 },
  time: { fontSize: 10, lineHeight: 12 },
  holder: { fontSize: 9, lineHeight: 12 },
});

/**
 * Typed after the normal sizes, so that both have the same keys and the chip can use either.
 */
const large: typeof normal = StyleSheet.create({
  chip: { minHeight: 48, borderRadius: 14 },
  label: { fontSize: 15, lineHeight: 18 },
  time: { fontSize: 12, lineHeight: 15 },
  holder: { fontSize: 11, lineHeight: 15 },
});
