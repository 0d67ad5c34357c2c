/*
 * Lets the operator pick a range of days in a calendar and then confirm or cancel. The range
 * belongs to the parent: `period` comes in, `useRangeChoice` turns it and `onChange` into the
 * calendar's props, and a new choice goes back up. Confirming passes no range, so the parent must
 * already hold the latest one when `onConfirm` runs.
 */
import { useTranslation } from '../../i18n/useTranslation';
import { Calendar } from '../../ui/calendar/Calendar';
import type { DateRange } from '../../ui/calendar/DateRange';
import { useRangeChoice } from '../../ui/calendar/useRangeChoice';
import { Dialog } from '../../ui/Dialog';
import { AnswerButtons } from '../../ui/dialog_parts/AnswerButtons';

type Props = {
  period: DateRange;
  onChange: (period: DateRange) => void;
  onConfirm: () => void;
  onClose: () => void;
};

/** Chooses the days whose tickets go to the cloud again. */
export function ResyncPicker({ period, onChange, onConfirm, onClose }: Props) {
  const { t } = useTranslation();
  return (
    <Dialog
      visible
      onClose={onClose}
      title={t('modals.backupConfig.sections.resyncPicker')}
      width={440}
      actions={
        <AnswerButtons
          cancel={t('modals.backupConfig.buttons.cancel')}
          onCancel={onClose}
          confirm={t('modals.backupConfig.buttons.resync')}
          onConfirm={onConfirm}
        />
      }
    >
      <Calendar {...useRangeChoice(period, onChange)} />
    </Dialog>
  );
}
