/*
 * Picks the colours of the guest's display: without content they all come from the register's
 * theme, and with content the background, surface and text colours come from one of two fixed
 * sets, while success stays the register's.
 */
import type { ThemeColors } from '../../ui/theme/colors';
import type { CustomerDisplayBoContent } from '../content/CustomerDisplayBoContent';

export type CouleursAfficheur = {
  readonly accent: string;
  readonly fond: string;
  readonly surface: string;
  readonly texte: string;
  readonly texteSecondaire: string;
  readonly succes: string;
};

const CLAIR = { fond: '#F3F5F9', surface: '#FFFFFF', texte: '#0D121B', texteSecondaire: '#646B76' };
const SOMBRE = { fond: '#060B14', surface: '#161C25', texte: '#FFFFFF', texteSecondaire: '#8B93A0' };

/** The colours of whatever faces the guest: those that were chosen for it, else the register's own. */
export function couleursAfficheur(
  contenu: Pick<CustomerDisplayBoContent, 'theme' | 'couleurAccent'> | null,
  { primary, background, surface, text, textSecondary, success }: ThemeColors,
): CouleursAfficheur {
  const succes = success;
  if (!contenu)
    return {
      accent: primary,
      fond: background,
      surface,
      texte: text,
      texteSecondaire: textSecondary,
      succes,
    };
  // A theme other than 'dark' gets the light set, and an accent of null or undefined falls back to
  // primary.
  return {
    accent: contenu.couleurAccent ?? primary,
    ...(contenu.theme === 'dark' ? SOMBRE : CLAIR),
    succes,
  };
}
