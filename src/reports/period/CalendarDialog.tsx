import { useState } from 'react';
import { endOfDay } from '../../data/dates/days';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { Dialog } from '../../ui/Dialog';
import { useWindow } from '../../ui/useWindow';
import { Calendar } from './Calendar';
import type { ReportPeriodState } from './useOwnPeriodState';

type Props = { state: ReportPeriodState; onClose: () => void };

/** Chooses the two ends of a custom period, or a single date that lies in a period of the other types. */
export function CalendarDialog({ state, onClose }: Props) {
  const { t } = useTranslation();
  const { width } = useWindow();
  const { periodType, referenceDate, customRange, setReferenceDate, setCustomRange } = state;
  /** The first end of a new range, until the second one is chosen. */
  const [begun, setBegun] = useState<Date | null>(null);
  const isRange = periodType === 'custom';

  function chooseDate(day: Date) {
    // Late enough to lie in the business day that begins on this date, whenever that begins.
    const date = endOfDay(day);
    date.setSeconds(0, 0);
    setReferenceDate(date);
    onClose();
  }

  function chooseEnd(day: Date) {
    const isSecond = begun !== null && day >= begun;
    setBegun(isSecond ? null : day);
    setCustomRange((range) => (isSecond ? { ...range, endDate: day } : { ...range, startDate: day }));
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
      <Calendar
        selected={
          begun
            ? { startDate: begun, endDate: begun }
            : isRange
              ? customRange
              : { startDate: referenceDate, endDate: referenceDate }
        }
        onPressDay={isRange ? chooseEnd : chooseDate}
      />
    </Dialog>
  );
}
