import { answerOr } from '../../data/answerOr';
import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import { RealmService } from '../../data/RealmService';
import { buildTicketNotesFilter } from '../../journal/notes/buildTicketNotesFilter';
import { ModePaiementService } from '../../payment_modes/ModePaiementService';

export type Use = 'terminal' | 'notes' | 'cashSessions';

/** What this register uses of that which only some do; what can't be read counts as unused. */
export function readUses(): Readonly<Record<Use, boolean>> {
  const mode = ConfigurationManagerService.getConfiguration('cash_drawer_mode');
  return {
    terminal: ModePaiementService.getActiveModes().some(({ tpeEnabled }) => tpeEnabled),
    notes: answerOr(false, 'ReportsScreen presence des notes de ticket:', () =>
      RealmService.getReadable().all('Ticket').where(buildTicketNotesFilter()).exists(),
    ),
    cashSessions: Boolean(mode) && mode !== 'desactive',
  };
}
