import type { ElementVue } from './ElementVue';
import { computeEchelles, recadrerElement, tailleElementPixels, unitesVersPixels } from './geometry';
import type { SalleVue } from './SalleVue';

/** Around the room, inside the area that it is drawn in. */
export const MARGE_PX = 16;

/** In pixels from the upper left corner of the room. */
export type Rectangle = {
  readonly x: number;
  readonly y: number;
  readonly largeur: number;
  readonly hauteur: number;
};

export type ElementPose = { readonly element: ElementVue; readonly rectangle: Rectangle };

type Plan = {
  readonly largeur: number;
  readonly hauteur: number;
  /** Those that are drawn later lie on top. */
  readonly poses: readonly ElementPose[];
};

/** Where everything in a room is drawn; null when the area has no room for it. */
export function placerElements(
  salle: SalleVue,
  elements: readonly ElementVue[],
  zone: { readonly largeur: number; readonly hauteur: number },
): Plan | null {
  const echelles = computeEchelles(salle, {
    largeur: zone.largeur - 2 * MARGE_PX,
    hauteur: zone.hauteur - 2 * MARGE_PX,
  });
  if (echelles.x === 0) return null;
  return {
    largeur: unitesVersPixels(salle.largeur, echelles.x),
    hauteur: unitesVersPixels(salle.hauteur, echelles.y),
    poses: elements
      .filter(({ salleId }) => salleId === salle.id)
      .map((element) => {
        const { x, y, largeur, hauteur } = recadrerElement(element, salle);
        const isTable = element.type === 'table';
        const rectangle = {
          x: unitesVersPixels(x, echelles.x),
          y: unitesVersPixels(y, echelles.y),
          largeur: tailleElementPixels(largeur, echelles.x, isTable),
          hauteur: tailleElementPixels(hauteur, echelles.y, isTable),
        };
        return { element, rectangle };
      }),
  };
}
