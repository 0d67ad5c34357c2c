/*
 * Counts the tables of each room and those taken, in the order of the given rooms. States are
 * looked up by the key from tablesDuPlan, so the map must be keyed by normalised code.
 */
import type { ElementVue } from './ElementVue';
import type { EtatTable } from './EtatTable';
import type { SalleVue } from './SalleVue';
import { tablesDuPlan } from './tablesDuPlan';

export type CompteSalle = {
  readonly salleId: string;
  readonly nom: string;
  readonly total: number;
  readonly occupees: number;
};

type Donnees = {
  readonly salles: readonly SalleVue[];
  readonly elements: readonly ElementVue[];
  readonly etats: ReadonlyMap<string, EtatTable>;
};

/** How many tables each room has, and how many of them are taken. */
export function compterParSalle({ salles, elements, etats }: Donnees): CompteSalle[] {
  const tables = tablesDuPlan(elements);
  return salles.map(({ id, nom }) => {
    const siennes = tables.filter(({ element }) => element.salleId === id);
    // A table without a state counts as free. Two tables with the same code share one state and
    // are both counted.
    const occupees = siennes.filter(({ cle }) => etats.get(cle)?.occupee).length;
    return { salleId: id, nom, total: siennes.length, occupees };
  });
}
