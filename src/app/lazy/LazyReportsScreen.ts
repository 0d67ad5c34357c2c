/*
 * Puts the reports screen behind a dynamic import, run when it is first shown or prepared.
 */
import { createLazyScreen } from './createLazyScreen';

export const LazyReportsScreen = createLazyScreen(
  async () => (await import('../reports/ReportsScreen')).ReportsScreen,
  'main.tabs.reports',
);
