/*
 * Shows the sales of a period as six figures and three tables, by day, by payment and by user. Two
 * reads feed it, one for the period and one for the period before, and the second serves only for
 * the variations and the line that names the compared period. Both travel as one report through
 * usePeriodReport and the page frame to the part that draws them. Printing takes the current sales
 * alone.
 */
import { StyleSheet, View } from 'react-native';
import { formatQuantite } from '../../data/formatQuantite';
import type { KeyUnder } from '../../i18n/KeyUnder';
import { useTranslation } from '../../i18n/useTranslation';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useWindow } from '../../ui/useWindow';
import { DashboardService } from '../DashboardService';
import { requireResult } from '../failures';
import type { SalesReportResult, SalesSummary } from '../figures/salesReportOf';
import { EmptyState } from '../kit/EmptyState';
import { StatCard } from '../kit/StatCard';
import { frenchDay } from '../period/frenchDay';
import type { ReportPeriod } from '../period/ReportPeriod';
import { ReportPrintService } from '../printing/ReportPrintService';
import { halfOf, type Reading } from '../Reading';
import { ReportsService } from '../ReportsService';
import { PeriodReportPage } from './PeriodReportPage';
import { ReportTable } from './ReportTable';
import { usePeriodReport } from './usePeriodReport';

/**
 * Both are called without their object, so neither may rely on "this".
 */
const { formatAmount, computeVariation } = DashboardService;

type Compared = {
  readonly sales: SalesReportResult;
  /** Of the period before, when anything was sold then. */
  readonly before: { readonly summary: SalesSummary; readonly label: string } | null;
};

/**
 * The reads run one after the other, each with its own half of the reading. If either rejects, the
 * whole report does, so the sales are not shown without their comparison.
 */
async function readSales(
  { startDate, endDate, previous }: ReportPeriod,
  reading: Reading,
): Promise<Compared> {
  const sales = requireResult(
    await ReportsService.getSalesReport(startDate, endDate, { reading: halfOf(reading, 0) }),
  );
  // Only the summary is used from the period before, so this read asks for no ventilations.
  const { summary } = requireResult(
    await ReportsService.getSalesReport(previous.startDate, previous.endDate, {
      ventilations: false,
      reading: halfOf(reading, 1),
    }),
  );
  // A period without tickets gives null rather than a summary of zeros, so that nothing is
  // compared with an empty period.
  return { sales, before: summary.totalTickets > 0 ? { summary, label: previous.label } : null };
}

/** What was sold in a period, beside the one before. */
export function SalesReport() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const state = usePeriodReport(readSales);
  // Undefined until something has been read and null when there is nothing to compare with; in
  // both cases the hint under the picker is left out.
  const before = state.data?.report.before;
  // No empty state is passed: the report is an object and not a list, so the frame would not see
  // it as empty. The part below shows one itself.
  return (
    <PeriodReportPage
      title={t('reports.salesReport.title')}
      subtitle={t('reports.salesReport.subtitle')}
      state={state}
      print={({ sales }, label) => ReportPrintService.printSalesReport(sales, label)}
      placeholders={{ variant: 'cards', count: 6 }}
      controls={
        before ? (
          <Text variant="hint" color={colors.textSecondary}>
            {t('reports.salesReport.comparedTo', { period: before.label })}
          </Text>
        ) : null
      }
    >
      {(report) => <Sales {...report} />}
    </PeriodReportPage>
  );
}

function Sales({ sales, before }: Compared) {
  const { t } = useTranslation();
  const { isWide } = useWindow();
  const { summary, salesByDay, salesByPayment, salesByUser } = sales;
  // A plain function that returns an element, not a component, so defining it at each render
  // doesn't remount the cards. The same "read" is applied to both summaries, which keeps the two
  // sides of a variation alike. Without a period before, the variation is null.
  const figure = (
    label: KeyUnder<'reports.salesReport.labels'>,
    read: (summary: SalesSummary) => number,
    format: (value: number) => string = formatAmount,
  ) => (
    <StatCard
      key={label}
      label={t(`reports.salesReport.labels.${label}`)}
      value={format(read(summary))}
      variation={before && computeVariation(read(summary), read(before.summary))}
      style={[styles.card, isWide ? styles.beside : styles.alone]}
    />
  );
  // The amount without tax is derived: a totalCA of 120 with a totalTVA of 20 gives 100. Without
  // tickets the cards still stand with their figures, a table without rows disappears, and the
  // empty state follows at the end.
  return (
    <>
      <View style={styles.cards}>
        {figure('revenue', ({ totalCA }) => totalCA)}
        {figure('totalHT', ({ totalCA, totalTVA }) => totalCA - totalTVA)}
        {figure('totalTVA', ({ totalTVA }) => totalTVA)}
        {figure('tickets', ({ totalTickets }) => totalTickets, String)}
        {figure('avgBasket', ({ panierMoyen }) => panierMoyen)}
        {figure('articlesSold', ({ totalArticles }) => totalArticles, formatQuantite)}
      </View>
      <ReportTable
        title={t('reports.salesReport.sections.byDay')}
        columns={[
          t('reports.salesReport.columns.date'),
          t('reports.salesReport.columns.revenue'),
          t('reports.salesReport.columns.tickets'),
          t('reports.salesReport.columns.articles'),
        ]}
        rows={salesByDay.map(({ date, totalCA, totalTickets, totalArticles }) => ({
          key: date,
          cells: [frenchDay(date), formatAmount(totalCA), totalTickets, formatQuantite(totalArticles)],
        }))}
      />
      <ReportTable
        title={t('reports.salesReport.sections.byPayment')}
        columns={[
          t('reports.salesReport.columns.paymentMode'),
          t('reports.salesReport.columns.amount'),
          t('reports.salesReport.columns.transactions'),
        ]}
        rows={salesByPayment.map(({ libelle, total, count }) => ({
          key: libelle,
          cells: [libelle, formatAmount(total), count],
        }))}
      />
      <ReportTable
        title={t('reports.salesReport.sections.byUser')}
        columns={[
          t('reports.salesReport.columns.user'),
          t('reports.salesReport.columns.revenue'),
          t('reports.salesReport.columns.tickets'),
        ]}
        rows={salesByUser.map(({ id, nom, totalCA, totalTickets }) => ({
          key: id,
          cells: [nom, formatAmount(totalCA), totalTickets],
        }))}
      />
      {summary.totalTickets === 0 ? (
        <EmptyState icon="trending-up-outline" title={t('reports.salesReport.empty')} />
      ) : null}
    </>
  );
}

/**
 * A basis of 30% puts three cards on a line, as a fourth would need 120%, and flexGrow fills what
 * is left. Six figures so make two lines, or more where 30% falls below the minimum of 200.
 */
const styles = StyleSheet.create({
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  card: { flexGrow: 1 },
  beside: { flexBasis: '30%', minWidth: 200 },
  alone: { flexBasis: '100%' },
});
