import { windowOf } from '../ui/window/windowOf';

/** What the setting `cash_drawer_mode` can say. */
export const MODES_TIROIR = ['desactive', 'facultatif', 'obligatoire'] as const;

type Situation = {
  /** The setting `cash_drawer_mode`. */
  readonly mode: string | null;
  readonly isTablet: boolean;
  readonly sessionOuverte: boolean;
};

/** Where cash sessions show: the opening screen in place of the sale, a tile on the action rail, or nowhere. */
export function resoudreAffichageTiroir({ mode, isTablet, sessionOuverte }: Situation): {
  takeover: boolean;
  toucheRail: boolean;
} {
  const obligatoire = isTablet && mode === 'obligatoire';
  return {
    takeover: obligatoire && !sessionOuverte,
    toucheRail: (isTablet && mode === 'facultatif') || (obligatoire && sessionOuverte),
  };
}

/** Whether a window of this size has room for the screens of a cash session. */
export function isTabletPourSession(width: number, height: number): boolean {
  return windowOf(width, height).isTablet;
}
