import { useEffect, useMemo } from 'react';
import { type CalledCourses, getNextUncalledLevel } from '../../cart/courses/courses';
import { SuiteService } from '../../cart/courses/SuiteService';
import { ticketActions } from '../../cart/ticketActions';
import { useTicketSelector } from '../../cart/useTicketSelector';
import { remembered } from '../../data/remembered';
import { useRemembered } from '../../data/useRemembered';

const areManaged = remembered(['Configuration'], () => SuiteService.isActive());

/** The courses that the kitchen was asked for, as JSON: equal as long as nothing more is called. */
function calledOf(ticketId: string | null) {
  return remembered(['Ticket'], () =>
    ticketId ? JSON.stringify(SuiteService.getSuitesAppelees(ticketId)) : '{}',
  );
}

/** The courses of the open table; null when they aren't managed, or no table is open. */
export function useCourses(tableManagementEnabled: boolean): CalledCourses | null {
  const hasTable = useTicketSelector(({ tableNumber }) => tableNumber !== null);
  const ticketId = useTicketSelector(({ currentPendingTicketId }) => currentPendingTicketId);
  const isActive = useRemembered(areManaged) && tableManagementEnabled && hasTable;
  const called = useRemembered(useMemo(() => calledOf(ticketId), [ticketId]));
  const suitesAppelees = useMemo<CalledCourses>(() => JSON.parse(called), [called]);

  // New lines join the first course that is still to come.
  // biome-ignore lint/correctness/useExhaustiveDependencies: another order starts anew with the same courses called
  useEffect(() => {
    if (!isActive) return;
    const hasCalled = Object.keys(suitesAppelees).length > 0;
    ticketActions.setNiveauCourant(hasCalled ? getNextUncalledLevel(suitesAppelees) : 0);
  }, [isActive, suitesAppelees, ticketId]);

  return isActive ? suitesAppelees : null;
}
