/*
 * Shows the weeks of one month and reports the day that is pressed; the selection stays with the
 * caller. Its one state is the first day of the month on view, which the two arrows move. From the
 * selected range each day works out whether it is an end, lies between the ends or is out of
 * bounds.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { isSameDay, startOfDay } from '../../data/dates/days';
import { IconButton } from '../IconButton';
import { Text } from '../Text';
import { Touchable } from '../Touchable';
import { corners } from '../theme/corners';
import { DISABLED_OPACITY } from '../theme/DISABLED_OPACITY';
import { spacing } from '../theme/spacing';
import { tint } from '../theme/tint';
import { useTheme } from '../theme/useTheme';
import type { DateRange } from './DateRange';
import { formatLongDate, formatMonthLabel } from './dateLabels';
import { monthGrid } from './monthGrid';

/**
 * Months count from 0, so the bounds are 1 January 2020 and 31 December 2030, both included. They
 * stop the arrows as well as the days.
 */
const FIRST_DAY = new Date(2020, 0, 1);
const LAST_DAY = new Date(2030, 11, 31);
/**
 * From Monday on; the weeks of monthGrid have to begin on the same day.
 */
const WEEKDAYS = ['lu', 'ma', 'me', 'je', 've', 'sa', 'di'];

type Props = {
  /** The chosen days; one day is a range with equal ends. */
  selected: DateRange;
  onPressDay: (day: Date) => void;
};

/** A month at a time, in French. */
export function Calendar({ selected, onPressDay }: Props) {
  const { colors } = useTheme();
  // Read once, at the first render: a selection that changes later doesn't turn the page.
  const [month, setMonth] = useState(() => startOfMonth(selected.startDate, 0));
  // Both serve as label and target of an arrow. In December 2030 after is 1 January 2031, past
  // LAST_DAY, and the way forward is closed.
  const [before, after] = [startOfMonth(month, -1), startOfMonth(month, 1)];
  return (
    <View>
      <View style={styles.heading}>
        <IconButton
          icon="chevron-back"
          label={formatMonthLabel(before)}
          color={colors.primary}
          disabled={month <= FIRST_DAY}
          onPress={() => setMonth(before)}
        />
        <Text variant="row">{formatMonthLabel(month)}</Text>
        <IconButton
          icon="chevron-forward"
          label={formatMonthLabel(after)}
          color={colors.primary}
          disabled={after > LAST_DAY}
          onPress={() => setMonth(after)}
        />
      </View>
      <View style={styles.week}>
        {WEEKDAYS.map((name) => (
          <Text key={name} variant="hint" color={colors.textSecondary} style={styles.weekday}>
            {name}
          </Text>
        ))}
      </View>
      {monthGrid(month).map((week) => (
        <View key={week[0]!.getTime()} style={styles.week}>
          {week.map((day) => (
            <Day
              key={day.getTime()}
              day={day}
              isOfMonth={day.getMonth() === month.getMonth()}
              selected={selected}
              onPress={onPressDay}
            />
          ))}
        </View>
      ))}
    </View>
  );
}

type DayProps = { day: Date; isOfMonth: boolean; selected: DateRange; onPress: (day: Date) => void };

function Day({ day, isOfMonth, selected, onPress }: DayProps) {
  const { colors } = useTheme();
  const isEnd = isSameDay(day, selected.startDate) || isSameDay(day, selected.endDate);
  // The ends themselves are left out. startOfDay takes the hour off: with an end on 6 May at
  // 15:00, the midnight of that day would else count as inside. From 3 to 6 May, the 4th and 5th
  // are inside.
  const isInside = day > startOfDay(selected.startDate) && day < startOfDay(selected.endDate);
  const isOutside = day < FIRST_DAY || day > LAST_DAY;
  const ink = isOfMonth ? colors.text : colors.textTertiary;
  // Later styles win, so an end is filled in full even where another rule gives a tint. The border
  // of today remains visible on a tinted day.
  return (
    <Touchable
      aria-label={formatLongDate(day)}
      aria-pressed={isEnd || isInside}
      disabled={isOutside}
      onPress={() => onPress(day)}
      style={[
        styles.day,
        isSameDay(day, new Date()) && { borderColor: colors.primary },
        isInside && { backgroundColor: tint(colors.primary) },
        isEnd && { backgroundColor: colors.primary },
        isOutside && styles.outside,
      ]}
    >
      <Text color={isEnd ? colors.onPrimary : ink}>{day.getDate()}</Text>
    </Touchable>
  );
}

/**
 * The Date carries months over the year: January with -1 is December of the year before. Leaving
 * out the day gives the 1st at local midnight; a month added to 31 January would else land in
 * March.
 */
function startOfMonth(date: Date, later: number): Date {
  return new Date(date.getFullYear(), date.getMonth() + later);
}

/**
 * Each day has a border, transparent but for today, so that marking a day moves nothing.
 */
const styles = StyleSheet.create({
  heading: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  week: { flexDirection: 'row' },
  weekday: { flex: 1, textAlign: 'center', paddingVertical: spacing.xs },
  day: {
    flex: 1,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corners.control,
    borderWidth: 1,
    borderColor: 'transparent',
  },
  outside: { opacity: DISABLED_OPACITY },
});
