import { AccountingDateService } from '../../data/dates/AccountingDateService';
import { AuthService } from '../../operators/AuthService';
import { operatorName } from '../../operators/operatorName';
import { codeCaisse } from '../../tickets/codeCaisse';
import type { DateRange } from '../../ui/calendar/DateRange';
import { DashboardService } from '../DashboardService';
import type { ClosingReportData, CompanyInfo } from '../printing/ClosingReportData';
import type { Reading } from '../Reading';

/** The closing journal of a period, with the figures as they are now. */
export async function generateJournal(
  { startDate, endDate }: DateRange,
  companyInfo: CompanyInfo,
  reading?: Reading,
): Promise<ClosingReportData> {
  const { formatAccountingDate } = AccountingDateService;
  const figures = await DashboardService.getClosingFigures(startDate, endDate, reading);
  const operator = AuthService.getCurrentUser();
  return {
    ...figures,
    companyInfo,
    reportDate: startDate,
    endDate,
    periodLabel: `du ${formatAccountingDate(startDate)} au ${formatAccountingDate(endDate)}`,
    generatedAt: new Date(),
    generatedBy: operator ? operatorName(operator) : 'Utilisateur',
    caisse: String(codeCaisse()),
  };
}
