/*
 * Remembers the chosen sort mode, with one message for a failed read and a failed write.
 */
import { useKeptChoice } from '../../data/settings/useKeptChoice';
import { SORT_MODES } from './sortOrders';

const FAILURE = 'Erreur lors de la mémorisation du tri des tickets en attente:';

/** How the waiting orders stand. */
export const useSortMode = () =>
  useKeptChoice('@pending_tickets_sort', SORT_MODES, { read: FAILURE, write: FAILURE });
