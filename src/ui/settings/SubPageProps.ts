import type { Crumb } from './Breadcrumb';

/** What a settings page is given when another one leads to it. */
export type SubPageProps = {
  onNavigateBack?: () => void;
  breadcrumb?: readonly Crumb[];
};
