/*
 * Describes the reports as a table of data, each entry joining a title, an icon and the component
 * that draws the page. The table filters nothing itself: `needs` only states a condition, for its
 * reader to check. The components are imported directly, so whoever imports the table loads the
 * report pages too.
 */
import type { ComponentType } from 'react';
import type { KeyUnder } from '../../i18n/KeyUnder';
import { TicketNotesReport } from '../../journal/notes/TicketNotesReport';
import { ClosingReports } from '../../reports/closing/ClosingReports';
import { Dashboard } from '../../reports/Dashboard';
import { ArticlesSoldReport } from '../../reports/period_reports/ArticlesSoldReport';
import { CashiersPerformanceReport } from '../../reports/period_reports/CashiersPerformanceReport';
import { SalesReport } from '../../reports/period_reports/SalesReport';
import { HistoriqueSessionsTab } from '../../reports/sessions/HistoriqueSessionsTab';
import { TpeBalanceReport } from '../../terminals/reports/TpeBalanceReport';
import { TpeLogsReport } from '../../terminals/reports/TpeLogsReport';
import type { Use } from './readUses';

/**
 * `Exclude` takes the keys ending in "Description" out, so the compiler refuses a description as a
 * title.
 */
type Section = {
  readonly id: string;
  /** Its title under "reports.menu"; the description is called after it. */
  readonly text: Exclude<KeyUnder<'reports.menu'>, `${string}Description`>;
  /**
   * A plain string, so a misspelt icon name is not caught by the compiler here.
   */
  readonly icon: string;
  /**
   * Drawn without props, so a page has to find its period and its figures by itself.
   */
  readonly page: ComponentType;
  /** Listed only on a register that has this. */
  readonly needs?: Use;
};

/**
 * Five of the nine entries have no `needs` and suit a register without terminals, notes or cash
 * sessions. The two terminal reports share one need, so they come and go together.
 */
export const REPORT_SECTIONS: readonly Section[] = [
  { id: 'dashboard', text: 'dashboard', icon: 'analytics-outline', page: Dashboard },
  { id: 'cloture', text: 'closingReports', icon: 'document-text-outline', page: ClosingReports },
  { id: 'clotureTpe', text: 'tpeClosing', icon: 'card-outline', page: TpeBalanceReport, needs: 'terminal' },
  { id: 'logsTpe', text: 'tpeLogs', icon: 'list-outline', page: TpeLogsReport, needs: 'terminal' },
  { id: 'notes', text: 'notes', icon: 'create-outline', page: TicketNotesReport, needs: 'notes' },
  { id: 'ventes', text: 'salesReport', icon: 'trending-up-outline', page: SalesReport },
  { id: 'articles', text: 'articlesSold', icon: 'cube-outline', page: ArticlesSoldReport },
  {
    id: 'caissiers',
    text: 'cashiersPerformance',
    icon: 'people-outline',
    page: CashiersPerformanceReport,
  },
  {
    id: 'sessionsCaisse',
    text: 'cashSessions',
    icon: 'wallet-outline',
    page: HistoriqueSessionsTab,
    needs: 'cashSessions',
  },
];
