import type { CashierSettings } from './readCashierSettings';
import type { EcranCaisse } from './readEcransCaisse';
import type { SerializedArticle } from './SerializedArticle';

/** A folder of buttons on a tab of the sale screen. */
type SousEcran = {
  readonly id: string;
  readonly nom: string;
  readonly couleur: string;
  /** The tab. */
  readonly idEcranParent: string;
  /** The folder that it lies in; "0" or nothing when it stands on the tab itself. */
  readonly idParent: string | null;
};

/** Everything that the sale screen shows first. */
export type PreloadedCashierData = CashierSettings & {
  readonly articles: readonly SerializedArticle[];
  readonly ecrans: readonly EcranCaisse[];
  readonly subEcrans: readonly SousEcran[];
};
