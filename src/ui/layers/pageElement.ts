import { LEVELS, type Level } from './LEVELS';

/** Adds an element over the screen, in which a layer is drawn. */
export function pageElement(level: Level): HTMLElement {
  const element = document.createElement('div');
  element.tabIndex = -1;
  element.dataset.level = level;
  element.style.cssText = `position:fixed;inset:0;display:flex;outline:none;z-index:${LEVELS[level]}`;
  // Toasts cover the screen without taking its presses.
  if (level === 'toast') element.style.pointerEvents = 'none';
  document.body.append(element);
  return element;
}
