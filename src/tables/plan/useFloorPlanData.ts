import { useState } from 'react';
import { shallowEqual } from '../../cart/shallowEqual';
import { remembered } from '../../data/remembered';
import { useRemembered } from '../../data/useRemembered';
import { useTableHolders } from '../../mesh/useTableHolders';
import { FloorPlanService } from '../FloorPlanService';
import type { EtatTable } from './EtatTable';

/** The minutes are counted to the opening of the plan or the last change. */
function followPlan() {
  let before: ReadonlyMap<string, EtatTable> = new Map();
  return remembered(['Ticket', 'Salle', 'ElementPlan', 'Utilisateur'], () => {
    const { etats, ...plan } = FloorPlanService.getEtatsCourants();
    // A table that stands as before keeps its state, and isn't drawn again.
    before = new Map(
      [...etats].map(([cle, etat]) => {
        const same = before.get(cle);
        return [cle, same && shallowEqual(same, etat) ? same : etat];
      }),
    );
    return { ...plan, etats: before };
  });
}

/** The rooms and how their tables stand, and which tables other registers hold. For as long as the plan is shown. */
export function useFloorPlanData() {
  const [plan] = useState(followPlan);
  return { ...useRemembered(plan), locks: useTableHolders() };
}
