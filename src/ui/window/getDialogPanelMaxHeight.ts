import { isCompactHeightWindow } from './isCompactHeightWindow';

/** How high a dialog may be; a small window keeps more of the screen visible around it. */
export function getDialogPanelMaxHeight(windowHeight: number, windowWidth: number): number {
  return Math.round(windowHeight * (isCompactHeightWindow(windowHeight, windowWidth) ? 0.88 : 0.93));
}
