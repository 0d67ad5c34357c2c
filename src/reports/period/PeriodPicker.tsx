/*
 * Shows a button for each period type, arrows that step through time, and a label that opens the
 * calendar. Type and dates live in a state object, either the shared one from a provider above or
 * the picker's own, and each change goes through its setters. From that state a memo computes the
 * period with its label, and an effect hands it to onPeriodChange. The calendar dialog gets the
 * same state object, so a choice made there comes back along the same path.
 */
import { memo, useEffect, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { Icon } from '../../ui/Icon';
import { IconButton } from '../../ui/IconButton';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { CalendarDialog } from './CalendarDialog';
import { computeReportPeriod } from './computeReportPeriod';
import type { ReportPeriod, ReportPeriodType } from './ReportPeriod';
import { shiftReferenceDate } from './shiftReferenceDate';
import { useBusinessDay } from './useBusinessDay';
import { useReportPeriodState } from './useReportPeriodState';

const TYPES: readonly ReportPeriodType[] = ['day', 'week', 'month', 'year', 'custom'];

type Props = {
  /** Hears of the period once the picker is shown and after each change; must stay the same function. */
  onPeriodChange?: (period: ReportPeriod) => void;
  /** Of a picker that doesn't share the period of the reports around it. */
  initialPeriodType?: ReportPeriodType;
  /**
   * With false, the picker keeps its own state even below a provider. With true it does so only
   * where no provider stands above, and under one initialPeriodType has no effect.
   */
  shared?: boolean;
};

/** Chooses the period of a report. */
export const PeriodPicker = memo(function PeriodPicker({
  onPeriodChange,
  initialPeriodType = 'day',
  shared = true,
}: Props) {
  const { t, language } = useTranslation();
  const { colors } = useTheme();
  const state = useReportPeriodState(initialPeriodType, shared);
  const { periodType, setPeriodType, setReferenceDate } = state;
  const [isOpen, setIsOpen] = useState(false);
  // Its value enters no calculation. As a dependency of the memo below it forces a new period when
  // the business day changes, so a label such as "today" doesn't go stale while the screen stays
  // open.
  const today = useBusinessDay();
  // biome-ignore lint/correctness/useExhaustiveDependencies: a label may say "today" in the language.
  const period = useMemo(() => computeReportPeriod(state), [state, language, today]);
  // Runs after the first render and whenever the period object is a new one, even if only the
  // language changed. A callback created anew at each render would be called after each render.
  useEffect(() => onPeriodChange?.(period), [onPeriodChange, period]);

  function chooseType(type: ReportPeriodType) {
    // React batches this with the date set below, so listeners don't hear of the new type with the
    // old date.
    setPeriodType(type);
    // A custom range needs its days chosen, so the calendar opens and the reference date stays.
    // Any other type returns to now: from March 2024 by month, pressing "week" gives the current
    // week.
    if (type === 'custom') setIsOpen(true);
    else setReferenceDate(new Date());
  }

  function step(count: -1 | 1) {
    // A custom range has no next or previous one to step to, so both arrows open the calendar.
    // Otherwise the updater form makes two quick presses count as two steps.
    if (periodType === 'custom') setIsOpen(true);
    else setReferenceDate((date) => shiftReferenceDate(periodType, date, count));
  }

  return (
    <View style={styles.picker}>
      <View style={styles.types}>
        {TYPES.map((type) => (
          <Button
            key={type}
            size="sm"
            variant={type === periodType ? 'primary' : 'outline'}
            aria-pressed={type === periodType}
            icon={type === 'custom' ? 'calendar-outline' : undefined}
            title={t(`periodPicker.${type}`)}
            onPress={() => chooseType(type)}
          />
        ))}
      </View>
      <View style={styles.navigation}>
        <IconButton icon="chevron-back" label={t('periodPicker.previous')} onPress={() => step(-1)} />
        <Touchable
          aria-label={t('periodPicker.openCalendar')}
          onPress={() => setIsOpen(true)}
          style={[styles.label, { borderColor: colors.border }]}
        >
          <Text variant="row" style={styles.text}>
            {period.label}
          </Text>
          <Icon name="calendar-outline" size={18} color={colors.textSecondary} />
        </Touchable>
        <IconButton icon="chevron-forward" label={t('periodPicker.next')} onPress={() => step(1)} />
      </View>
      {isOpen ? <CalendarDialog state={state} onClose={() => setIsOpen(false)} /> : null}
    </View>
  );
});

const styles = StyleSheet.create({
  picker: { gap: spacing.sm },
  types: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  navigation: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  label: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    flexShrink: 1,
    flexBasis: 260,
    minHeight: 44,
    paddingHorizontal: spacing.md,
    borderRadius: corners.control,
    borderWidth: 1,
  },
  text: { flexShrink: 1, textAlign: 'center' },
});
