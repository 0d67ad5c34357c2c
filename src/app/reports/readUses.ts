import { answerOr } from '../../data/answerOr';
import { RealmService } from '../../data/RealmService';
import { readSetting } from '../../data/settings/readSetting';
import { buildTicketNotesFilter } from '../../journal/notes/buildTicketNotesFilter';
import { ModePaiementService } from '../../payment_modes/ModePaiementService';

export type Use = 'terminal' | 'notes' | 'cashSessions';

/** What this register uses of that which only some do; what can't be read counts as unused. */
export function readUses(): Readonly<Record<Use, boolean>> {
  return {
    terminal: ModePaiementService.getActiveModes().some(({ tpeEnabled }) => tpeEnabled),
    notes: answerOr(false, 'ReportsScreen presence des notes de ticket:', () =>
      RealmService.getReadable().all('Ticket').where(buildTicketNotesFilter()).exists(),
    ),
    cashSessions: readSetting('cash_drawer_mode') !== 'desactive',
  };
}
