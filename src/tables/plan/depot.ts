/*
 * Works out what dropping a dragged table means, in two steps. resoudreCible finds the table under
 * the point, and classerDepot names the action from that target, the states and the locks. Neither
 * changes anything; acting on the answer is up to the caller.
 */
import { normaliserCode } from '../../tickets/orders/normaliserCode';
import type { EtatTable } from './EtatTable';
import type { ElementPose } from './placerElements';

type Point = { readonly x: number; readonly y: number };

export type Cible = { readonly id: string; readonly codeTable: string };

/** The table that lies on top at this point, the dragged one left aside. */
export function resoudreCible(
  poses: readonly ElementPose[],
  sourceId: string,
  { x, y }: Point,
): Cible | null {
  // Later poses lie on top, hence the search from the end. Decor and tables without a code are
  // passed over, so a table beneath them is still found.
  const touchee = poses.findLast(({ element, rectangle }) => {
    const isInside =
      x >= rectangle.x &&
      x < rectangle.x + rectangle.largeur &&
      y >= rectangle.y &&
      y < rectangle.y + rectangle.hauteur;
    return isInside && element.type === 'table' && element.codeTable && element.id !== sourceId;
  });
  return touchee ? { id: touchee.element.id, codeTable: touchee.element.codeTable! } : null;
}

type Depot = {
  readonly cible: Cible | null;
  readonly sourceCode: string;
  readonly etats: ReadonlyMap<string, EtatTable>;
  /** The tables that other registers hold. */
  readonly locks: ReadonlyMap<string, string>;
};

/** What letting a table go there asks for. */
export function classerDepot({
  cible,
  sourceCode,
  etats,
  locks,
}: Depot): 'aucune' | 'soi-meme' | 'verrouillee' | 'fusion' | 'transfert' {
  if (!cible) return 'aucune';
  const cle = normaliserCode(cible.codeTable);
  // Compared by key rather than id, since two elements of the plan may carry the same code.
  if (cle === normaliserCode(sourceCode)) return 'soi-meme';
  const etat = etats.get(cle);
  // Locks go by the order's own spelling, which can differ from the plan's. This comes before the
  // last choice, so a locked table is refused whether free or taken.
  if (locks.has(etat?.table ?? cible.codeTable)) return 'verrouillee';
  return etat?.occupee ? 'fusion' : 'transfert';
}
