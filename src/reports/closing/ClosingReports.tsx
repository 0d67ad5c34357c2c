/*
 * Keeps the journal, the error and the chosen period of one screen, and decides from them what is
 * shown. The picker reports a range to `changePeriod`, which drops what belonged to the previous
 * one; nothing is read until a button, a retry or a refresh calls `generate`. That function opens
 * a reading, hands it to `generateJournal` and stores the answer unless the reading has been
 * aborted in between. A failed run replaces the journal by an error, except a silent one, which
 * leaves it on screen.
 */
import { useCallback, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { errorText } from '../../data/errorText';
import { useTranslation } from '../../i18n/useTranslation';
import { avecDureeMinimale } from '../../ui/avecDureeMinimale';
import { Button } from '../../ui/Button';
import type { DateRange } from '../../ui/calendar/DateRange';
import { spacing } from '../../ui/theme/spacing';
import { useToast } from '../../ui/toasts/useToast';
import { useOneAtATime } from '../../ui/useOneAtATime';
import { EmptyState } from '../kit/EmptyState';
import { ErrorState } from '../kit/ErrorState';
import { LoadingState } from '../kit/LoadingState';
import { ReadingProgress } from '../kit/ReadingProgress';
import { ReportPage } from '../kit/ReportPage';
import { ReportScreenHeader } from '../kit/ReportScreenHeader';
import { useDelayedLoading } from '../kit/useDelayedLoading';
import { PeriodPicker } from '../period/PeriodPicker';
import type { ClosingReportData } from '../printing/ClosingReportData';
import { ClosingReportPrintService } from '../printing/ClosingReportPrintService';
import { useTellPrinting } from '../printing/useTellPrinting';
import { useReading } from '../useReading';
import { ClosingPreview } from './ClosingPreview';
import { generateJournal } from './generateJournal';
import { readCompanyInfo } from './readCompanyInfo';

/**
 * Without a range yet, `a?.` gives undefined, which equals no timestamp, so the plain `a.endDate`
 * is not reached. Times are compared because two Date objects of the same instant are not equal
 * themselves.
 */
const isSameRange = (a: DateRange | null, b: DateRange) =>
  a?.startDate.getTime() === b.startDate.getTime() && a.endDate.getTime() === b.endDate.getTime();

/** Generates the closing journal of a period when it is asked for, shows it and prints it. */
export function ClosingReports() {
  const { t } = useTranslation();
  const toast = useToast();
  const tellPrinting = useTellPrinting();
  const [journal, setJournal] = useState<ClosingReportData | null>(null);
  const [error, setError] = useState<string | null>(null);
  const [isGenerating, setIsGenerating] = useState(false);
  const { isRunning: isRefreshing, run } = useOneAtATime();
  const [companyInfo] = useState(readCompanyInfo);
  // A ref, since `generate` must find the latest range whichever render its closure came from. The
  // picker has to fill it first: the `!` in `generate` checks nothing.
  const period = useRef<DateRange | null>(null);
  const { progress, begin, end } = useReading();
  const showsLoading = useDelayedLoading(isGenerating);

  const changePeriod = useCallback(
    (chosen: DateRange) => {
      // Overnight only its name changes.
      if (isSameRange(period.current, chosen)) return;
      end();
      // The `finally` of `generate` leaves this flag alone once its reading is aborted, so it has
      // to be cleared here.
      setIsGenerating(false);
      period.current = chosen;
      setJournal(null);
      setError(null);
    },
    [end],
  );

  async function generate(silently: boolean): Promise<void> {
    const reading = begin();
    setError(null);
    if (!silently) setIsGenerating(true);
    try {
      const generated = await generateJournal(period.current!, companyInfo, reading);
      // The period may have changed during the wait: an answer for the old one must neither be
      // shown nor announced.
      if (reading.signal.aborted) return;
      setJournal(generated);
      toast.showSuccess(t('reports.closingReports.generateSuccess'));
    } catch (failure) {
      if (reading.signal.aborted) return;
      console.error('Erreur lors de la génération du rapport:', failure);
      if (silently) toast.showError(t('reports.common.refreshError'));
      else {
        setError(errorText(failure));
        setJournal(null);
        toast.showError(t('reports.closingReports.generateError'));
      }
    } finally {
      // An aborted reading must not end or reset what may by now belong to a later one.
      if (!reading.signal.aborted) {
        end();
        setIsGenerating(false);
      }
    }
  }

  // Runs silently, so `isGenerating` stays false and the button keeps its title; the page shows
  // `isRefreshing` instead.
  const refresh = () => run(() => avecDureeMinimale(() => generate(true)));

  const print = (shown: ClosingReportData) =>
    tellPrinting(() => ClosingReportPrintService.printReport(shown), 'reports.closingReports.printError');

  function body() {
    // The order matters: a journal already there stays visible while a new one is generated, and
    // an error comes before it.
    if (showsLoading && !journal) return <LoadingState count={3} />;
    if (error) return <ErrorState message={error} onRetry={() => generate(false)} />;
    if (journal) return <ClosingPreview report={journal} />;
    return <EmptyState icon="document-outline" title={t('reports.common.noData')} />;
  }

  return (
    <ReportPage refreshing={isRefreshing} onRefresh={journal ? refresh : undefined}>
      <ReportScreenHeader
        title={t('reports.closingReports.title')}
        subtitle={t('reports.closingReports.subtitle')}
      >
        <PeriodPicker onPeriodChange={changePeriod} />
      </ReportScreenHeader>
      <View style={styles.actions}>
        <Button
          icon="refresh-outline"
          title={t(isGenerating ? 'reports.closingReports.generating' : 'reports.closingReports.generate')}
          variant={journal ? 'outline' : 'primary'}
          disabled={isGenerating}
          onPress={() => generate(false)}
        />
        {journal ? (
          <Button
            icon="print-outline"
            title={t('reports.closingReports.print')}
            variant="success"
            onPress={() => print(journal)}
          />
        ) : null}
      </View>
      <ReadingProgress progress={progress} />
      {body()}
    </ReportPage>
  );
}

const styles = StyleSheet.create({
  actions: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.snug },
});
