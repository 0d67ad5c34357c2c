import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { copyFields, type FieldsOf } from '../../data/copyFields';
import { errorText } from '../../data/errorText';
import { RealmService } from '../../data/RealmService';
import { atLeast, atMost, both } from '../../data/store/conditions';
import { useTranslation } from '../../i18n/useTranslation';
import { ImprimanteService } from '../../printing/ImprimanteService';
import { forEachChunked } from '../../reports/forEachChunked';
import { EmptyState } from '../../reports/kit/EmptyState';
import { ErrorState } from '../../reports/kit/ErrorState';
import { LoadingState } from '../../reports/kit/LoadingState';
import { ReportCard } from '../../reports/kit/ReportCard';
import { ReportPage } from '../../reports/kit/ReportPage';
import { ReportScreenHeader } from '../../reports/kit/ReportScreenHeader';
import { useDelayedLoading } from '../../reports/kit/useDelayedLoading';
import { PeriodPicker } from '../../reports/period/PeriodPicker';
import type { ReportPeriod } from '../../reports/period/ReportPeriod';
import { useReport } from '../../reports/useReport';
import { Button } from '../../ui/Button';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useToast } from '../../ui/toasts/useToast';
import { useOneAtATime } from '../../ui/useOneAtATime';
import { TpeBalanceService } from '../closing/TpeBalanceService';
import { ClosingReceipts } from './ClosingReceipts';
import { ClosingRow } from './ClosingRow';

type ClosingEntry = FieldsOf<'ClotureTpe'>;

async function readClosings({ startDate, endDate }: ReportPeriod): Promise<ClosingEntry[]> {
  const closings: ClosingEntry[] = [];
  const records = RealmService.getReadable()
    .all('ClotureTpe')
    .where({ dateCreation: both(atLeast(startDate), atMost(endDate)) })
    .sortBy('dateCreation', 'descending');
  await forEachChunked(records.toArray(), (record) => void closings.push(copyFields('ClotureTpe', record)));
  return closings;
}

/** Closes the terminal's day, and lists the former closings with their receipts. */
export function TpeBalanceReport() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const toast = useToast();
  const [period, setPeriod] = useState<ReportPeriod | null>(null);
  const [closingsDone, setClosingsDone] = useState(0);
  const newClosing = useOneAtATime();
  const reprinting = useOneAtATime();
  const [selected, setSelected] = useState<ClosingEntry | null>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each closing adds to the list.
  const read = useMemo(() => period && (() => readClosings(period)), [period, closingsDone]);
  const { data, error, isLoading, isRefreshing, refresh, retry } = useReport(read);
  const showsLoading = useDelayedLoading(isLoading);

  async function handleBalance(): Promise<void> {
    try {
      const result = await TpeBalanceService.runBalanceAndPersistAndPrint();
      if (!result.success) toast.showError(result.error ?? t('services.tpeBalance.unknownError'));
      else if (result.printed) toast.showSuccess(t('reports.tpeBalance.toast.successWithPrint'));
      else toast.showWarning(t('reports.tpeBalance.toast.successNoPrint'));
      if (result.storeError) toast.showWarning(result.storeError);
    } catch (failure) {
      toast.showError(t('reports.tpeBalance.toast.balanceError', { message: errorText(failure) }));
    }
    setClosingsDone((count) => count + 1);
  }

  async function printCloture(closing: ClosingEntry): Promise<boolean> {
    if (!ImprimanteService.getImprimanteCaisse()) {
      toast.showWarning(t('reports.tpeBalance.toast.noPrinter'));
      return false;
    }
    const print = await TpeBalanceService.printClotureTicketDetailed(closing);
    if (!print.success) toast.showError(print.error ?? t('services.tpeBalance.printError'));
    return print.success;
  }

  async function handleReprint(closing: ClosingEntry): Promise<void> {
    if (await printCloture(closing)) toast.showSuccess(t('reports.tpeBalance.toast.reprintSuccess'));
    else toast.showWarning(t('reports.tpeBalance.toast.reprintFailed'));
  }

  function history() {
    if (showsLoading) return <LoadingState variant="list" count={4} />;
    if (error) return <ErrorState message={error} onRetry={retry} />;
    if (data?.length)
      return (
        <View style={styles.rows}>
          {data.map((closing) => (
            <ClosingRow
              key={closing.id}
              closing={closing}
              isSelected={closing.id === selected?.id}
              isReprinting={reprinting.isRunning}
              onPress={() => setSelected(closing.id === selected?.id ? null : closing)}
              onReprint={() => reprinting.run(() => handleReprint(closing))}
            />
          ))}
        </View>
      );
    if (isLoading) return null;
    return (
      <EmptyState icon="document-text-outline" iconSize={40} title={t('reports.tpeBalance.emptyHistory')} />
    );
  }

  return (
    <ReportPage refreshing={isRefreshing} onRefresh={refresh}>
      <ReportScreenHeader title={t('reports.tpeBalance.title')} subtitle={t('reports.tpeBalance.subtitle')}>
        <PeriodPicker initialPeriodType="month" shared={false} onPeriodChange={setPeriod} />
      </ReportScreenHeader>
      <ReportCard style={styles.card}>
        <Text role="heading" variant="title">
          {t('reports.tpeBalance.actionTitle')}
        </Text>
        <Text variant="hint" color={colors.textSecondary}>
          {t('reports.tpeBalance.actionDescription')}
        </Text>
        <Button
          variant="warning"
          icon="document-text-outline"
          title={t('reports.tpeBalance.launchButton')}
          loading={newClosing.isRunning}
          loadingTitle={t('reports.tpeBalance.closing')}
          onPress={() => newClosing.run(handleBalance)}
          style={styles.launch}
        />
      </ReportCard>
      <ReportCard style={styles.card}>
        <Text role="heading" variant="title">
          {t('reports.tpeBalance.historyTitle')}
        </Text>
        {history()}
      </ReportCard>
      {selected ? <ClosingReceipts closing={selected} /> : null}
    </ReportPage>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.snug },
  launch: { alignSelf: 'flex-start' },
  rows: { gap: spacing.sm },
});
