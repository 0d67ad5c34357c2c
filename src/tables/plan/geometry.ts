import type { ElementVue } from './ElementVue';
import type { SalleVue } from './SalleVue';

/** A finger must hit it, however small the plan is drawn. */
const TAILLE_MIN_TABLE_PX = 44;
const TAILLE_MIN_DECOR_PX = 2;

/** Pixels for each unit of the plan; zero when nothing can be drawn. */
export type Echelles = { readonly x: number; readonly y: number };

type Zone = { readonly largeur: number; readonly hauteur: number };

/** The room fills the area: its own proportions don't count. */
export function computeEchelles(salle: Zone, zone: Zone): Echelles {
  const isDrawable = [salle.largeur, salle.hauteur, zone.largeur, zone.hauteur].every((size) => size > 0);
  return isDrawable ? { x: zone.largeur / salle.largeur, y: zone.hauteur / salle.hauteur } : { x: 0, y: 0 };
}

export function unitesVersPixels(unites: number, echelle: number): number {
  return Math.floor(unites * echelle);
}

export function tailleElementPixels(unites: number, echelle: number, isTable: boolean): number {
  return Math.max(isTable ? TAILLE_MIN_TABLE_PX : TAILLE_MIN_DECOR_PX, unitesVersPixels(unites, echelle));
}

/** The element as it fits into its room, moved or made smaller if it must be. */
export function recadrerElement(element: ElementVue, salle: SalleVue): ElementVue {
  const largeur = Math.max(1, Math.min(element.largeur, salle.largeur));
  const hauteur = Math.max(1, Math.min(element.hauteur, salle.hauteur));
  return {
    ...element,
    largeur,
    hauteur,
    x: Math.max(0, Math.min(element.x, salle.largeur - largeur)),
    y: Math.max(0, Math.min(element.y, salle.hauteur - hauteur)),
  };
}
