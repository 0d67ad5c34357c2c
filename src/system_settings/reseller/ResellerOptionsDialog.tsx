/*
 * Asks for a range of ticket numbers and the day to give them. The form belongs to the parent:
 * each edit hands back a whole new form through onChange, and the dialog itself remembers only
 * whether its calendar is open. Confirming passes no values, since the parent already has them.
 * While the change is running, the inputs are disabled and the dialog can't be closed through its
 * own controls.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Calendar } from '../../ui/calendar/Calendar';
import { formatLongDate } from '../../ui/calendar/dateLabels';
import { Dialog } from '../../ui/Dialog';
import { AnswerButtons } from '../../ui/dialog_parts/AnswerButtons';
import { Icon } from '../../ui/Icon';
import { Notice } from '../../ui/Notice';
import { Text } from '../../ui/Text';
import { TextField } from '../../ui/TextField';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { kanitHeroLabelStyle } from '../../ui/theme/kanitHeroLabelStyle';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';

/** As typed: the first and the last ticket, and the day on which they were really sold. */
export type DatesForm = { readonly start: string; readonly end: string; readonly day: Date };

type Props = {
  /**
   * The ticket numbers stay text as typed, so an empty field can be told from a number.
   */
  form: DatesForm;
  /**
   * Receives the complete form, not just the field that changed, so the parent can store it as it
   * is.
   */
  onChange: (form: DatesForm) => void;
  /**
   * Set by the parent for as long as the change is being applied. It locks the fields and puts the
   * progress text on the confirm button.
   */
  isRunning: boolean;
  onApply: () => void;
  onClose: () => void;
};

/** Asks which sales were made while the clock was wrong, and when that was. */
export function ResellerOptionsDialog({ form, onChange, isRunning, onApply, onClose }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // Kept here because the parent has no use for it; a newly mounted dialog starts with the
  // calendar folded away.
  const [isCalendarOpen, setIsCalendarOpen] = useState(false);
  // Without a handler the dialog has nothing to call when it is asked to close, so work in
  // progress keeps its window.
  const close = isRunning ? undefined : onClose;
  // Confirming needs both numbers: "12" with an empty second field leaves the button disabled.
  // Just emptiness is checked here, so whether the texts are numbers, and in order, is for the
  // parent to judge. A tap beside the dialog doesn't close it, which spares what has been typed.
  // The calendar marks a range, so a single day is given as both its start and its end.
  return (
    <Dialog
      visible
      title={t('modals.resellerTools.resellerOptions.title')}
      closeLabel={t('modals.resellerTools.close')}
      showCloseButton={!isRunning}
      closeOnBackdrop={false}
      onClose={close}
      actions={
        <AnswerButtons
          cancel={t('modals.resellerTools.buttons.close2')}
          onCancel={onClose}
          confirm={t('modals.resellerTools.resellerOptions.updateDates.apply')}
          running={isRunning && t('modals.resellerTools.resellerOptions.updateDates.applying')}
          disabled={!form.start || !form.end}
          onConfirm={onApply}
        />
      }
    >
      <View style={styles.content}>
        <View style={styles.heading}>
          <Icon name="calendar-outline" color={colors.primary} />
          <Text variant="title" style={styles.text}>
            {t('modals.resellerTools.resellerOptions.updateDates.title')}
          </Text>
        </View>
        <Text color={colors.textSecondary}>
          {t('modals.resellerTools.resellerOptions.updateDates.description')}
        </Text>
        <View style={styles.numbers}>
          <TextField
            label={t('modals.resellerTools.resellerOptions.updateDates.labelStart')}
            placeholder={t('modals.resellerTools.resellerOptions.updateDates.placeholderStart')}
            inputMode="numeric"
            disabled={isRunning}
            value={form.start}
            onChangeText={(start) => onChange({ ...form, start })}
            style={styles.number}
          />
          <TextField
            label={t('modals.resellerTools.resellerOptions.updateDates.labelEnd')}
            placeholder={t('modals.resellerTools.resellerOptions.updateDates.placeholderEnd')}
            inputMode="numeric"
            disabled={isRunning}
            value={form.end}
            onChangeText={(end) => onChange({ ...form, end })}
            style={styles.number}
          />
        </View>
        <View style={styles.date}>
          <Text variant="bodySmall" style={kanitHeroLabelStyle}>
            {t('modals.resellerTools.resellerOptions.updateDates.newDate')}
          </Text>
          <Touchable
            aria-label={t('modals.resellerTools.resellerOptions.updateDates.newDate')}
            aria-expanded={isCalendarOpen}
            disabled={isRunning}
            onPress={() => setIsCalendarOpen(!isCalendarOpen)}
            style={[styles.field, { backgroundColor: colors.surfaceVariant }]}
          >
            <Text style={styles.text}>{formatLongDate(form.day)}</Text>
            <Icon name="calendar-outline" size={20} color={colors.textSecondary} />
          </Touchable>
        </View>
        {isCalendarOpen ? (
          <Calendar
            selected={{ startDate: form.day, endDate: form.day }}
            onPressDay={(day) => {
              // Copies the form with the new day, keeping both ticket numbers. The parent then
              // passes it back, which updates the date shown in the field.
              onChange({ ...form, day });
              // One press is a full answer, as a single day is wanted and not a range.
              setIsCalendarOpen(false);
            }}
          />
        ) : null}
        <Notice tone="warning" text={t('modals.resellerTools.resellerOptions.updateDates.warning')} />
      </View>
    </Dialog>
  );
}

/**
 * The two number fields share a row while it has room for 200 each plus the gap, and grow to fill
 * it. In a narrower dialog the second wraps below the first, and each takes the full width.
 */
const styles = StyleSheet.create({
  content: { gap: spacing.md },
  heading: { flexDirection: 'row', alignItems: 'center', gap: spacing.snug },
  text: { flex: 1 },
  numbers: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.snug },
  number: { flexGrow: 1, flexShrink: 1, flexBasis: 200 },
  date: { gap: spacing.sm },
  field: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 48,
    paddingHorizontal: spacing.snug,
    borderRadius: corners.control,
  },
});
