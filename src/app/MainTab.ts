/** What an operator can turn to: the sale, the journal of tickets, the reports and the settings. */
export type MainTab = 'caisse' | 'tickets' | 'rapports' | 'parametres';
