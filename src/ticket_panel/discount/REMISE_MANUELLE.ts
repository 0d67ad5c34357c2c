/** The name of a discount that was typed, in every language: stored orders tell it by this. */
export const REMISE_MANUELLE = 'Remise manuelle';
