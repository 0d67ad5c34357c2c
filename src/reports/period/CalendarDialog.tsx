import { AccountingDateService } from '../../data/dates/AccountingDateService';
import { endOfDay } from '../../data/dates/days';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { Calendar } from '../../ui/calendar/Calendar';
import { useRangeChoice } from '../../ui/calendar/useRangeChoice';
import { Dialog } from '../../ui/Dialog';
import { useWindow } from '../../ui/useWindow';
import type { ReportPeriodState } from './useOwnPeriodState';

type Props = { state: ReportPeriodState; onClose: () => void };

/** Chooses the two ends of a custom period, or a single date that lies in a period of the other types. */
export function CalendarDialog({ state, onClose }: Props) {
  const { t } = useTranslation();
  const { width } = useWindow();
  const { periodType, referenceDate, customRange, setReferenceDate, setCustomRange } = state;
  const range = useRangeChoice(customRange, setCustomRange);
  const isRange = periodType === 'custom';
  // After midnight the business day is still that of the evening.
  const shown = periodType === 'day' ? AccountingDateService.getAccountingDate(referenceDate) : referenceDate;

  function chooseDate(day: Date) {
    // Late enough to lie in the business day that begins on this date, whenever that begins.
    const date = endOfDay(day);
    date.setSeconds(0, 0);
    setReferenceDate(date);
    onClose();
  }

  return (
    <Dialog
      visible
      onClose={onClose}
      title={t(isRange ? 'periodPicker.dialogTitle' : 'periodPicker.selectDateTitle')}
      width={width > 768 ? 420 : 480}
      share={0.92}
      actions={
        isRange ? (
          <>
            <Button variant="surface" title={t('periodPicker.cancel')} onPress={onClose} />
            <Button
              title={t('periodPicker.confirm')}
              onPress={() => {
                setReferenceDate(new Date());
                onClose();
              }}
            />
          </>
        ) : null
      }
    >
      {isRange ? (
        <Calendar {...range} />
      ) : (
        <Calendar selected={{ startDate: shown, endDate: shown }} onPressDay={chooseDate} />
      )}
    </Dialog>
  );
}
