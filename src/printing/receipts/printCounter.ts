import { answerOr } from '../../data/answerOr';
import { dateOfChange } from '../../data/dates/dateOfChange';
import { RealmService } from '../../data/RealmService';
import type { Ticket } from '../../data/records';
import { writeSurely } from '../../data/writeSurely';

type Counter = 'compteurImpressionsTicket' | 'compteurImpressionsNote';
type Numbered = { readonly id?: string | null; readonly numero?: string | null };

/** The stored ticket whose prints are counted; a cart that was never saved has none. */
function resolveTicketForPrintCounter({ id, numero }: Numbered): Ticket | null {
  return answerOr(null, 'Impossible de résoudre le ticket pour le suivi des impressions:', () => {
    const realm = RealmService.getReadable();
    const known = id && realm.find('Ticket', id.trim());
    if (known || !numero) return known || null;
    const alike = realm.all('Ticket').where({ numero: numero.trim() });
    return alike.sortBy('dateCreation', 'descending').first();
  });
}

/** Which print of this document the next one is, and how to keep that once it is printed. */
export function printCounter(printed: Numbered, counter: Counter) {
  const ticket = resolveTicketForPrintCounter(printed);
  const next = (ticket?.[counter] ?? 0) + 1;
  return {
    next,
    /** What is printed stays printed, also when it can't be counted. */
    async keep(): Promise<void> {
      if (!ticket) return;
      await answerOr(undefined, "Erreur lors du comptage de l'impression:", () =>
        writeSurely(() => {
          ticket[counter] = next;
          ticket.dateModification = dateOfChange(ticket.dateModification ?? ticket.dateCreation);
        }),
      );
    },
  };
}
