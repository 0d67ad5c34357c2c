import { AccountingDateService } from '../../data/dates/AccountingDateService';
import { formatDate } from '../../data/dates/dateTexts';
import { daysLater, isSameDay } from '../../data/dates/days';
import { i18n } from '../../i18n/i18n';

/** Dates are French in every language. Made at first use: a format takes longer than most of what the start does. */
const french = (options: Intl.DateTimeFormatOptions) => {
  let format: Intl.DateTimeFormat | undefined;
  return (date: Date) => {
    format ??= new Intl.DateTimeFormat('fr-FR', options);
    return format.format(date);
  };
};

/** As in "mars 2025". */
export const formatMonthLabel = french({ month: 'long', year: 'numeric' });

/** As in "samedi 08 mars 2025". */
export const formatLongDate = french({ weekday: 'long', day: '2-digit', month: 'long', year: 'numeric' });

/** The business day of this instant, as in "Aujourd'hui (10/03/2025)"; one further back has its long name. */
export function formatDayLabel(instant: Date): string {
  const [date, today] = [instant, new Date()].map(AccountingDateService.getAccountingDate) as [Date, Date];
  if (isSameDay(date, today)) return `${i18n.t('periodPicker.today')} (${formatDate(date)})`;
  if (isSameDay(date, daysLater(today, -1)))
    return `${i18n.t('periodPicker.yesterday')} (${formatDate(date)})`;
  return formatLongDate(date);
}
