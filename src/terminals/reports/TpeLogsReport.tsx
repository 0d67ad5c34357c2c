import { useCallback, useEffect, useMemo, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { copyFields, type FieldsOf } from '../../data/copyFields';
import { useTranslation } from '../../i18n/useTranslation';
import { forEachChunked } from '../../reports/forEachChunked';
import { EmptyState } from '../../reports/kit/EmptyState';
import { ErrorState } from '../../reports/kit/ErrorState';
import { LoadingState } from '../../reports/kit/LoadingState';
import { ReportScreenHeader } from '../../reports/kit/ReportScreenHeader';
import { useDelayedLoading } from '../../reports/kit/useDelayedLoading';
import { PeriodPicker } from '../../reports/period/PeriodPicker';
import type { ReportPeriod } from '../../reports/period/ReportPeriod';
import { useReport } from '../../reports/useReport';
import { RefreshControl } from '../../ui/gestures/RefreshControl';
import { spacing } from '../../ui/theme/spacing';
import { TpeLogService } from '../TpeLogService';
import { LogRow } from './LogRow';
import { LogTools } from './LogTools';

async function readLogs({ startDate, endDate }: ReportPeriod): Promise<FieldsOf<'TpeLog'>[]> {
  const entries: FieldsOf<'TpeLog'>[] = [];
  await forEachChunked(
    TpeLogService.getLogs(startDate, endDate),
    (entry) => void entries.push(copyFields('TpeLog', entry)),
  );
  return entries;
}

/** What the register and its payment terminal did in a period, step by step. */
export function TpeLogsReport() {
  const { t } = useTranslation();
  const [period, setPeriod] = useState<ReportPeriod | null>(null);
  const [purges, setPurges] = useState(0);
  const [openId, setOpenId] = useState<string | null>(null);
  const [nativeFiles, setNativeFiles] = useState(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a purge takes entries away.
  const read = useMemo(() => period && (() => readLogs(period)), [period, purges]);
  const { data, error, isLoading, isRefreshing, refresh, retry } = useReport(read);
  const showsLoading = useDelayedLoading(isLoading);
  const toggle = useCallback((id: string) => setOpenId((open) => (open === id ? null : id)), []);

  useEffect(() => {
    if (!data) return;
    let isCurrent = true;
    void TpeLogService.getNativeLogFiles().then((files) => isCurrent && setNativeFiles(files.length));
    return () => {
      isCurrent = false;
    };
  }, [data]);

  function list() {
    if (showsLoading) return <LoadingState variant="list" count={5} />;
    if (error) return <ErrorState message={error} onRetry={retry} />;
    return (
      <FlatList
        data={data ?? []}
        extraData={openId}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => <LogRow entry={item} isOpen={item.id === openId} onPress={toggle} />}
        refreshControl={<RefreshControl refreshing={isRefreshing} onRefresh={refresh} />}
        ListEmptyComponent={
          isLoading ? null : (
            <EmptyState icon="document-text-outline" iconSize={48} title={t('reports.tpeLogs.empty')} />
          )
        }
      />
    );
  }

  return (
    <View style={styles.page}>
      <ReportScreenHeader title={t('reports.menu.tpeLogs')} subtitle={t('reports.menu.tpeLogsDescription')}>
        <PeriodPicker onPeriodChange={setPeriod} />
      </ReportScreenHeader>
      <LogTools
        period={period}
        count={data?.length ?? 0}
        nativeFiles={nativeFiles}
        onPurged={() => setPurges((count) => count + 1)}
      />
      <View style={styles.list}>{list()}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, gap: spacing.md, padding: spacing.md, paddingBottom: 0 },
  list: { flex: 1 },
});
