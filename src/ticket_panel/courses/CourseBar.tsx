import { ticketActions } from '../../sale/cart/ticketActions';
import { useTicketSelector } from '../../sale/cart/useTicketSelector';
import type { SuitesAppelees } from '../../sale/courses/courses';
import { SuiteService } from '../../sale/courses/SuiteService';
import { SuiteLevelBar } from './SuiteLevelBar';

/** The courses of the open cart. */
export function CourseBar(props: { suitesAppelees: SuitesAppelees; compact: boolean }) {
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
