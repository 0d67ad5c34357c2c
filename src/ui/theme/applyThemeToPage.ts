import { addKanit } from '../fonts/addKanit';
import { colors } from './colors';
import './page.css';

addKanit();

/** Lets the browser draw its own parts (scroll bars, carets, the bare page) in the mode's colours. */
export function applyThemeToPage(mode: 'light' | 'dark'): void {
  const page = document.documentElement;
  page.style.colorScheme = mode;
  page.style.backgroundColor = colors[mode].background;
  // The ring must be seen on the blue panes too; the veil lies over what a mouse points at.
  page.style.setProperty('--focus-ring', colors[mode].text);
  page.style.setProperty('--hover-veil', mode === 'dark' ? 'rgb(255 255 255 / 8%)' : 'rgb(13 18 27 / 6%)');
}
