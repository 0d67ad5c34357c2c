/*
 * Lets the user switch between rooms with a row of pills, and draws nothing while there are fewer
 * than two.
 */
import { Pills } from './Pills';
import type { SalleVue } from './SalleVue';

type Props = { salles: readonly SalleVue[]; salleActiveId: string; onSelect: (id: string) => void };

export function FloorPlanSalleTabs({ salles, salleActiveId, onSelect }: Props) {
  return salles.length > 1 ? <Pills pills={salles} value={salleActiveId} onChange={onSelect} /> : null;
}
