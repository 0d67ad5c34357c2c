/*
 * Shows a card for each cashier with sales, tickets and averages over the picked period. The read
 * function goes through usePeriodReport into the page frame, which holds the picker and the print
 * button and renders the cards when there is a list to show.
 */
import { useTranslation } from '../../i18n/useTranslation';
import { DashboardService } from '../DashboardService';
import { entier } from '../entier';
import { requireResult } from '../failures';
import type { ReportPeriod } from '../period/ReportPeriod';
import { ReportPrintService } from '../printing/ReportPrintService';
import type { Reading } from '../Reading';
import { ReportsService } from '../ReportsService';
import { PeriodReportPage } from './PeriodReportPage';
import { RankedCard } from './RankedCard';
import { usePeriodReport } from './usePeriodReport';

const { formatAmount } = DashboardService;

/**
 * Stands outside the component because it needs nothing from it, and so stays the same function
 * from render to render without useCallback.
 */
async function readCashiers({ startDate, endDate }: ReportPeriod, reading: Reading) {
  return requireResult(await ReportsService.getCashiersPerformance(startDate, endDate, reading));
}

/** What each operator sold in a period. */
export function CashiersPerformanceReport() {
  const { t } = useTranslation();
  // The cards keep the order in which the service returns the cashiers. Tickets are shown as plain
  // numbers, while amounts and article counts go through their formatters.
  return (
    <PeriodReportPage
      title={t('reports.cashiersPerformance.title')}
      subtitle={t('reports.cashiersPerformance.subtitle')}
      state={usePeriodReport(readCashiers)}
      print={ReportPrintService.printCashiersReport}
      placeholders={{ variant: 'list', count: 4 }}
      empty={{ icon: 'people-outline', title: t('reports.cashiersPerformance.empty') }}
    >
      {(cashiers) =>
        cashiers.map((cashier) => (
          <RankedCard
            key={cashier.id}
            badge={[...cashier.nom][0]!.toUpperCase()}
            title={cashier.nom}
            figures={[
              [t('reports.cashiersPerformance.labels.revenue'), formatAmount(cashier.totalCA)],
              [t('reports.cashiersPerformance.labels.tickets'), cashier.totalTickets],
              [t('reports.cashiersPerformance.labels.avgBasket'), formatAmount(cashier.panierMoyen)],
              [t('reports.cashiersPerformance.labels.articlesSold'), entier(cashier.totalArticles)],
              [
                t('reports.cashiersPerformance.labels.avgPricePerArticle'),
                formatAmount(cashier.prixMoyenParArticle),
              ],
            ]}
          />
        ))
      }
    </PeriodReportPage>
  );
}
