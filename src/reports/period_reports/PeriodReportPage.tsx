/*
 * Frames a period report: the picker in the header passes its period to the state's setPeriod, and
 * the data, error and loading flags of that state decide what the body shows. The caller supplies
 * the state, the print function and a function that renders a report.
 */
import type { ComponentProps, ReactNode } from 'react';
import { EmptyState } from '../kit/EmptyState';
import { ErrorState } from '../kit/ErrorState';
import { LoadingState } from '../kit/LoadingState';
import { ReadingProgress } from '../kit/ReadingProgress';
import { ReportHeaderPrintButton } from '../kit/ReportHeaderPrintButton';
import { ReportPage } from '../kit/ReportPage';
import { ReportScreenHeader } from '../kit/ReportScreenHeader';
import { useDelayedLoading } from '../kit/useDelayedLoading';
import { PeriodPicker } from '../period/PeriodPicker';
import { useReportPrint } from '../printing/useReportPrint';
import type { PeriodReport } from './usePeriodReport';

type Props<R extends object> = {
  title: string;
  subtitle: string;
  state: PeriodReport<R>;
  print: (report: R, label: string) => Promise<boolean>;
  placeholders: ComponentProps<typeof LoadingState>;
  /** For a list without rows. */
  empty?: ComponentProps<typeof EmptyState>;
  /** Under the period picker. */
  controls?: ReactNode;
  children: (report: R) => ReactNode;
};

/** The frame of a report on a period: its head, its print button, and what stands there until it is read. */
export function PeriodReportPage<R extends object>(props: Props<R>) {
  const { title, subtitle, state, placeholders, empty, controls } = props;
  const { data, error, isLoading, isRefreshing, refresh, retry, setPeriod, progress } = state;
  // An empty array counts as no report, which hides the print button and leads to the empty state.
  // A report that is an object always counts as one, even if its figures are zero.
  const report = data && !(Array.isArray(data.report) && data.report.length === 0) ? data.report : null;
  const showsLoading = useDelayedLoading(isLoading);
  const { printing, handlePrint } = useReportPrint({
    data: report,
    // Passes the label that came with the data, not one taken from the picker.
    print: async () => data !== null && props.print(data.report, data.label),
  });

  // The order matters: placeholders appear only without a report, and an error takes the place of
  // a report still held. While loading has begun but the placeholders are still held back, the
  // body stays blank rather than claiming that there is nothing.
  function body() {
    if (showsLoading && !report) return <LoadingState {...placeholders} />;
    if (error) return <ErrorState message={error} onRetry={retry} />;
    if (report) return props.children(report);
    return isLoading || !empty ? null : <EmptyState {...empty} />;
  }

  return (
    <ReportPage refreshing={isRefreshing} onRefresh={refresh}>
      <ReportScreenHeader
        title={title}
        subtitle={subtitle}
        headerRight={report ? <ReportHeaderPrintButton loading={printing} onPress={handlePrint} /> : null}
      >
        <PeriodPicker onPeriodChange={setPeriod} />
        {controls}
        <ReadingProgress progress={progress} />
      </ReportScreenHeader>
      {body()}
    </ReportPage>
  );
}
