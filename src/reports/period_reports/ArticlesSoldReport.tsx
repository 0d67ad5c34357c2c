/*
 * Lists the best-selling articles of the picked period as ranked cards, with chips for the length
 * of the list. The chosen limit goes into the read function, which usePeriodReport receives, and
 * its state goes on to the page frame. The frame holds the period picker and calls the function
 * below with the articles once there are some.
 */
import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Chip } from '../../ui/Chip';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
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

/**
 * The initial limit below should be one of these, or no chip is shown as selected at first.
 */
const LIMITS = [10, 20, 50] as const;

/**
 * Taken off its object and called without it, so it must not rely on "this".
 */
const { formatAmount } = DashboardService;

/** The articles that sold best in a period. */
export function ArticlesSoldReport() {
  const { t } = useTranslation();
  const [limit, setLimit] = useState<number>(20);
  // The function changes only with the limit. Without useCallback each render would hand
  // usePeriodReport a different one.
  const read = useCallback(
    async ({ startDate, endDate }: ReportPeriod, reading: Reading) =>
      requireResult(await ReportsService.getTopSoldArticles(startDate, endDate, limit, reading)),
    [limit],
  );
  // The number in the badge is the rank that comes with the article, not its place in the array.
  // An empty list doesn't reach the function below, as the page shows its empty state instead.
  return (
    <PeriodReportPage
      title={t('reports.articlesSold.title')}
      subtitle={t('reports.articlesSold.subtitle')}
      state={usePeriodReport(read)}
      print={ReportPrintService.printArticlesSoldReport}
      placeholders={{ variant: 'list', count: 5 }}
      empty={{ icon: 'cube-outline', title: t('reports.articlesSold.empty') }}
      controls={
        <View style={styles.limits}>
          <Text variant="hint">{t('reports.articlesSold.show')}</Text>
          {LIMITS.map((most) => (
            <Chip key={most} label={`Top ${most}`} selected={most === limit} onPress={() => setLimit(most)} />
          ))}
        </View>
      }
    >
      {(articles) =>
        articles.map(({ id, rang, libelle, famille, quantite, chiffreAffaire, prixMoyen, nombreVentes }) => (
          <RankedCard
            key={id}
            badge={`#${rang}`}
            title={libelle}
            subtitle={famille}
            figures={[
              [t('reports.articlesSold.labels.quantity'), entier(quantite)],
              [t('reports.articlesSold.labels.revenue'), formatAmount(chiffreAffaire)],
              [t('reports.articlesSold.labels.avgPrice'), formatAmount(prixMoyen)],
              [t('reports.articlesSold.labels.sales'), nombreVentes],
            ]}
          />
        ))
      }
    </PeriodReportPage>
  );
}

const styles = StyleSheet.create({
  limits: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm },
});
