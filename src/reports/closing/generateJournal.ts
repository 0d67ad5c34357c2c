import { AccountingDateService } from '../../data/dates/AccountingDateService';
import { startOfDay } from '../../data/dates/days';
import { AuthService } from '../../operators/AuthService';
import { operatorName } from '../../operators/operatorName';
import { codeCaisse } from '../../tickets/codeCaisse';
import type { DateRange } from '../../ui/calendar/DateRange';
import { DashboardService } from '../DashboardService';
import type { ClosingReportData, CompanyInfo } from '../printing/ClosingReportData';
import type { Reading } from '../Reading';

/** A business day lies on two dates, as two whole days do: it names its hours, too. */
function periodLabel({ startDate, endDate }: DateRange): string {
  const { formatAccountingDate, formatRealDate } = AccountingDateService;
  const isWholeDays = startDate.getTime() === startOfDay(startDate).getTime();
  const text = isWholeDays ? formatAccountingDate : formatRealDate;
  return `du ${text(startDate)} au ${text(endDate)}`;
}

/** The closing journal of a period, with the figures as they are now. */
export async function generateJournal(
  period: DateRange,
  companyInfo: CompanyInfo,
  reading?: Reading,
): Promise<ClosingReportData> {
  const { startDate, endDate } = period;
  const figures = await DashboardService.getClosingFigures(startDate, endDate, reading);
  const operator = AuthService.getCurrentUser();
  return {
    ...figures,
    companyInfo,
    reportDate: startDate,
    endDate,
    periodLabel: periodLabel(period),
    generatedAt: new Date(),
    generatedBy: operator ? operatorName(operator) : 'Utilisateur',
    caisse: String(codeCaisse()),
  };
}
