/*
 * Defines the main tabs in the order in which the bar and the navigation menu show them.
 */
import type { TextKey } from '../../i18n/TextKey';
import type { MainTab } from '../MainTab';

type Tab = {
  readonly value: MainTab;
  readonly labelKey: TextKey;
  readonly icon: string;
  readonly selectedIcon: string;
};

/**
 * The literal values survive through "as const", while "satisfies" makes the compiler reject an
 * entry that doesn't fit Tab.
 */
export const MAIN_TABS = [
  {
    value: 'caisse',
    labelKey: 'main.tabs.cashier',
    icon: 'bag-handle-outline',
    selectedIcon: 'bag-handle',
  },
  { value: 'tickets', labelKey: 'main.tabs.tickets', icon: 'receipt-outline', selectedIcon: 'receipt' },
  { value: 'rapports', labelKey: 'main.tabs.reports', icon: 'bar-chart-outline', selectedIcon: 'bar-chart' },
  {
    value: 'parametres',
    labelKey: 'main.tabs.settings',
    icon: 'construct-outline',
    selectedIcon: 'construct',
  },
] as const satisfies readonly Tab[];
