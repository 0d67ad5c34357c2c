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
