import type { i18n } from '../../i18n/i18n';

/** What a backup says of its articles and tickets, each as a line of its own; empty for what it doesn't say. */
export function totalsIn(metadata: unknown, t: typeof i18n.t): { articles: string; tickets: string } {
  const { totalArticles, totalTickets } = (metadata ?? {}) as Readonly<Record<string, unknown>>;
  return {
    articles:
      typeof totalArticles === 'number'
        ? t('loadConfig.dialogs.cloudLoadedArticles', { count: totalArticles })
        : '',
    tickets:
      typeof totalTickets === 'number'
        ? t('loadConfig.dialogs.cloudLoadedTickets', { count: totalTickets })
        : '',
  };
}
