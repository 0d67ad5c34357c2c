import { answerOr } from '../answerOr';
import { ConfigAuthorityService } from '../ConfigAuthorityService';
import { RealmService } from '../RealmService';
import { remembered } from '../remembered';
import { oneOf } from '../store/conditions';
import type { ObjectStore } from '../store/ObjectStore';
import { TYPE_BOUTON } from '../TYPE_BOUTON';
import { articlesEnVente } from './articlesEnVente';
import type { PreloadedCashierData } from './PreloadedCashierData';
import { CASHIER_CONFIG_KEYS, type CashierSettings, readCashierSettings } from './readCashierSettings';
import { readEcransCaisse } from './readEcransCaisse';

const NOTHING: PreloadedCashierData = {
  articles: [],
  ecrans: [],
  subEcrans: [],
  ...readCashierSettings(new Map()),
};

/** A new one after each change to the catalogue. */
const catalogue = remembered(
  ['Article', 'Famille', 'SousFamille', 'TVA', 'GroupeOptions', 'Ecran', 'BoutonEcran'],
  () => Symbol('catalogue'),
);

let data = NOTHING;
/** What the catalogue was when `data` was read, and whether the back office owned it. */
let readFrom: { catalogue: symbol; locked: boolean } | null = null;

/** Reads what the sale screen shows first before it opens, so that it opens at once. */
export const CashierPreloadService = {
  async preloadCashierData(): Promise<PreloadedCashierData> {
    readFrom = null;
    const realm = await RealmService.init();
    data = {
      // The copy that the buttons are drawn from.
      articles: [...articlesEnVente().values()],
      ecrans: readEcransCaisse(realm),
      subEcrans: realm
        .all('BoutonEcran')
        .where({ typeBouton: TYPE_BOUTON.DOSSIER })
        .toArray()
        .map((bouton) => ({
          id: bouton.id,
          nom: bouton.libelleBouton,
          couleur: bouton.couleur || '#000000',
          idEcranParent: bouton.idEcranMenuKiosk,
          idParent: bouton.idParent,
        })),
      ...CashierPreloadService.loadSettings(realm),
    };
    readFrom = { catalogue: catalogue(), locked: ConfigAuthorityService.isCatalogLocked() };
    return data;
  },

  /** The defaults when the settings can't be read. */
  loadSettings(realm: ObjectStore): CashierSettings {
    return answerOr(
      readCashierSettings(new Map()),
      'Erreur lors du chargement des paramètres de caisse:',
      () => {
        const rows = realm
          .all('Configuration')
          .where({ cle: oneOf(CASHIER_CONFIG_KEYS) })
          .toArray();
        return readCashierSettings(new Map(rows.map(({ cle, valeur }) => [cle, valeur])));
      },
    );
  },

  getPreloadedData: (): PreloadedCashierData => data,

  /** False also when the catalogue has changed since: the sale screen then reads it itself. */
  isDataPreloaded(): boolean {
    return answerOr(
      false,
      'Erreur lors de la vérification des données préchargées:',
      () =>
        readFrom !== null &&
        readFrom.locked === ConfigAuthorityService.isCatalogLocked() &&
        readFrom.catalogue === catalogue(),
    );
  },

  reset(): void {
    data = NOTHING;
    readFrom = null;
  },
};
