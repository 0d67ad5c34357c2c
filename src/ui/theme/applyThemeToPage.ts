import { addKanit } from '../fonts/addKanit';
import { colors } from './colors';
import './page.css';

addKanit();

/** Lets the browser draw its own parts (scroll bars, carets, the bare page) in the mode's colours. */
export function applyThemeToPage(mode: 'light' | 'dark'): void {
  const page = document.documentElement;
  page.style.colorScheme = mode;
  page.style.backgroundColor = colors[mode].background;
  page.style.setProperty('--focus-ring', mode === 'dark' ? '#7DB0FF' : colors.light.primary);
}
