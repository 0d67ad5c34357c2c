import { SuiteService } from '../../cart/courses/SuiteService';
import { answerOr } from '../../data/answerOr';
import { readTicket } from '../../tickets/readTicket';
import { recordSent } from '../../tickets/sent/recordSent';
import type { Sent } from '../../tickets/sent/sentQuantities';
import { slipsUnderWay } from '../../tickets/sent/slipsUnderWay';
import { toldAhead } from '../../tickets/sent/toldAhead';
import { groupArticlesByProductionCentre } from './groupArticlesByProductionCentre';
import { getItemKey } from './ProductionItem';
import type { SlipContext } from './SlipContext';
import { toProductionItem } from './toProductionItem';

/** A slip that counted as told was given up: its centre is told again with the order's next slips. */
export function forgetSlip({ ticketId, centreId, annonce = {}, suite }: SlipContext): Promise<void> {
  return answerOr(undefined, 'Bon abandonné, mais encore compté comme transmis:', async () => {
    if (!ticketId || !centreId) return;
    // Whoever printed the slip may still be counting it.
    await slipsUnderWay.ended(ticketId);
    const ticket = readTicket(ticketId);
    if (!ticket) return;
    if (suite !== undefined) {
      await SuiteService.forgetSuiteAppelee(ticketId, suite);
      return;
    }
    // The other centres of a dish did hear of it.
    for (const [other, items] of groupArticlesByProductionCentre(ticket.lignes.map(toProductionItem)))
      for (const key of new Set(items.map(getItemKey)))
        if (other !== centreId && annonce[key])
          toldAhead.set(ticketId, key, other, toldAhead.of(ticketId, key, other) + annonce[key]);
    await recordSent(ticketId, takenBack(annonce));
  });
}

const takenBack = (sent: Sent): Sent =>
  Object.fromEntries(Object.entries(sent).map(([key, quantity]) => [key, -quantity]));
