import type { CouleursAfficheur } from './couleursAfficheur';
import type { DisplaySizes } from './displaySizes';

/** What every view for the guest is drawn with. */
export type GuestLook = {
  readonly couleurs: CouleursAfficheur;
  readonly sizes: DisplaySizes;
  /** Within the panel. */
  readonly width: number;
  readonly reduceMotion: boolean;
  /** Writes an amount. */
  readonly montant: (amount: number) => string;
};
