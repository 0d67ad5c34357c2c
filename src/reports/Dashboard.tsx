/*
 * Shows the figures of the running business day on cards, with the change against the day before
 * where there is one, and below them the articles that lead the day. `useReport` runs
 * `readDashboard`, and what it answers picks one of three pages under the same header: an error
 * that can be retried, a wait while there's no data yet, or the figures, which can be refreshed.
 */
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { formatQuantite } from '../data/formatQuantite';
import { useTranslation } from '../i18n/useTranslation';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';
import { corners } from '../ui/theme/corners';
import { spacing } from '../ui/theme/spacing';
import { tint } from '../ui/theme/tint';
import { useTheme } from '../ui/theme/useTheme';
import { useWindow } from '../ui/useWindow';
import { DashboardService } from './DashboardService';
import { requireResult } from './failures';
import type { TopArticle } from './figures/topArticlesOf';
import { ErrorState } from './kit/ErrorState';
import { LoadingState } from './kit/LoadingState';
import { ReportCard } from './kit/ReportCard';
import { ReportPage } from './kit/ReportPage';
import { ReportScreenHeader } from './kit/ReportScreenHeader';
import { StatCard } from './kit/StatCard';
import { useDelayedLoading } from './kit/useDelayedLoading';
import { useBusinessDay } from './period/useBusinessDay';
import { useReport } from './useReport';

/**
 * Taken off its service, so it's called without a `this`.
 */
const { formatAmount } = DashboardService;

/**
 * The service answers with zeros after a failure. `requireResult` throws for such an answer, so
 * that the page shows an error instead of a day without sales.
 */
async function readDashboard() {
  const stats = requireResult(await DashboardService.getComparativeStats());
  return { ...stats, topArticles: requireResult(await DashboardService.getTopArticles(5)) };
}

/** How the running business day goes, beside the one before. */
export function Dashboard() {
  const { t } = useTranslation();
  const { isWide, width, height } = useWindow();
  // Nothing is read from this value: `readDashboard` takes no date. A new day merely makes
  // `useMemo` hand out another function, while every other render keeps the same one.
  const day = useBusinessDay();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the next day is read anew
  const read = useMemo(() => () => readDashboard(), [day]);
  const { data, error, isLoading, isRefreshing, refresh, retry } = useReport(read);
  // Until this turns true, a page without data shows its header alone.
  const showsLoading = useDelayedLoading(isLoading);
  const header = <ReportScreenHeader title={t('dashboard.title')} subtitle={t('dashboard.subtitle')} />;
  // Comes before the check for data, so that an error is shown even when there are figures as
  // well.
  if (error)
    return (
      <ReportPage>
        {header}
        <ErrorState message={error} onRetry={retry} />
      </ReportPage>
    );
  if (!data)
    return (
      <ReportPage>
        {header}
        {showsLoading ? <LoadingState /> : null}
      </ReportPage>
    );

  const { today, variations, topArticles } = data;
  // Half the width needs a window that is both wide and broader than it is high; a wide one in
  // portrait still gets one card to a row.
  const card = [styles.card, isWide && width > height ? styles.half : styles.whole];
  return (
    <ReportPage refreshing={isRefreshing} onRefresh={refresh}>
      {header}
      <View style={styles.cards}>
        <StatCard
          icon="cash-outline"
          label={t('dashboard.ca')}
          value={formatAmount(today.totalCA)}
          variation={variations.ca}
          style={card}
        />
        <StatCard
          icon="receipt-outline"
          label={t('dashboard.tickets')}
          value={today.totalTickets}
          variation={variations.tickets}
          style={card}
        />
        <StatCard
          icon="basket-outline"
          label={t('dashboard.averageBasket')}
          value={formatAmount(today.panierMoyen)}
          variation={variations.panier}
          style={card}
        />
        <StatCard
          icon="pricetag-outline"
          label={t('dashboard.averagePricePerArticle')}
          value={formatAmount(today.prixMoyenParArticle)}
          style={card}
        />
      </View>
      <TopArticles articles={topArticles} total={today.totalArticles} />
    </ReportPage>
  );
}

/**
 * `total` counts all articles sold on the day, not only those listed. Quantities are formatted and
 * then turned back into numbers, since `count` takes a number; the formatted text must therefore
 * be one that `Number` can read, or the count would be NaN.
 */
function TopArticles({ articles, total }: { articles: readonly TopArticle[]; total: number }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Rows are keyed by id, so two articles of the same name stay apart, and `place` starts at 0,
  // hence the 1 added to the rank.
  return (
    <ReportCard>
      <View style={styles.row}>
        <View style={[styles.badge, { backgroundColor: tint(colors.accent) }]}>
          <Icon name="star" size={22} color={colors.accent} />
        </View>
        <View style={styles.texts}>
          <Text variant="title">{t('dashboard.topArticles.title')}</Text>
          <Text variant="hint" color={colors.textSecondary}>
            {t('dashboard.topArticles.subtitle', { count: Number(formatQuantite(total)) })}
          </Text>
        </View>
      </View>
      {articles.map(({ id, nom, quantite, chiffreAffaires }, place) => (
        <View key={id} style={[styles.row, styles.article, { borderColor: colors.borderLight }]}>
          <Text variant="row" color={colors.textSecondary} style={styles.rank}>
            #{place + 1}
          </Text>
          <View style={styles.texts}>
            <Text variant="row" numberOfLines={1}>
              {nom || t('dashboard.topArticles.unnamed')}
            </Text>
            <Text variant="hint" color={colors.textSecondary}>
              {t('dashboard.topArticles.units', { count: Number(formatQuantite(quantite)) })} •{' '}
              {formatAmount(chiffreAffaires)}
            </Text>
          </View>
        </View>
      ))}
      {articles.length === 0 ? (
        <Text color={colors.textSecondary} style={styles.nothing}>
          {t('dashboard.topArticles.noData')}
        </Text>
      ) : null}
    </ReportCard>
  );
}

/**
 * With a basis of 40%, two cards and their gap fit in a row, a third doesn't, and `flexGrow`
 * stretches the two to its full width. `minWidth: 0` lets a long name shrink and be cut off
 * instead of pushing the row wider. The rank is as wide as the badge, 44, so that the names line
 * up with the title above them.
 */
const styles = StyleSheet.create({
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  card: { flexGrow: 1 },
  half: { flexBasis: '40%' },
  whole: { flexBasis: '100%' },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.snug },
  texts: { flex: 1, minWidth: 0 },
  badge: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corners.round,
  },
  article: { marginTop: spacing.snug, paddingTop: spacing.snug, borderTopWidth: 1 },
  rank: { width: 44, textAlign: 'center' },
  nothing: { textAlign: 'center', padding: spacing.lg },
});
