import { AccountingDateService } from '../../data/dates/AccountingDateService';
import { useMinutes } from '../../ui/useMinutes';

/** The running business day, as the time of its date: a report may stay open overnight. */
export function useBusinessDay(): number {
  useMinutes();
  return AccountingDateService.getAccountingDate().getTime();
}
