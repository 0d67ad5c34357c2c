/*
 * Feeds SuiteLevelBar from the open cart. The two functions are handed over as they are, because
 * closures made on each render would defeat its `memo`; they must therefore work without `this`.
 */
import type { CalledCourses } from '../../cart/courses/courses';
import { SuiteService } from '../../cart/courses/SuiteService';
import { ticketActions } from '../../cart/ticketActions';
import { useTicketSelector } from '../../cart/useTicketSelector';
import { SuiteLevelBar } from './SuiteLevelBar';

/** The courses of the open cart. */
export function CourseBar(props: { suitesAppelees: CalledCourses; compact: boolean }) {
  return (
    <SuiteLevelBar
      {...props}
      items={useTicketSelector((cart) => cart.items)}
      niveauCourant={useTicketSelector((cart) => cart.niveauCourant)}
      libelleOf={SuiteService.getLibelle}
      onSelectNiveau={ticketActions.setNiveauCourant}
    />
  );
}
