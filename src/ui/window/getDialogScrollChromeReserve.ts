import { isCompactHeightWindow } from './isCompactHeightWindow';

/** The height that a dialog keeps for its title and buttons around the part that scrolls. */
export function getDialogScrollChromeReserve(windowWidth: number, windowHeight: number): number {
  return isCompactHeightWindow(windowWidth, windowHeight) ? 230 : 175;
}
