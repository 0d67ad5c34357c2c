/*
 * Reads and changes the payment modes of the register for the payment dialog, the settings and the
 * import from the back office. Reads go through one remembered list of modes, which is then
 * filtered by whether a mode is active and whether it is a system mode, that is, one for tips.
 * Changes are written to the Realm store inside a write, and the list is remembered under the same
 * record type. Reads hand answerOr a harmless answer such as null or an empty list, while
 * creating, editing, deleting and reordering go through logFailure. The one-tap choice is kept
 * apart from the modes, as an id in the configuration.
 */
import { SorvakCloudService } from '../cloud/SorvakCloudService';
import { answerOr } from '../data/answerOr';
import { ConfigurationManagerService } from '../data/ConfigurationManagerService';
import { deleteRecord } from '../data/deleteRecord';
import { logFailure } from '../data/logFailure';
import { devises } from '../data/money/devises';
import { getDeviseActive } from '../data/money/getDeviseActive';
import {
  createDefaultModePaiement,
  ICONES,
  LIBRARIES,
  TYPES,
} from '../data/payment_modes/createDefaultModePaiement';
import { estEspeces } from '../data/payment_modes/estEspeces';
import { isSystemMode } from '../data/payment_modes/MODE_TYPES';
import { initializeTipModes, modesDeVente, seedModes } from '../data/payment_modes/seedModes';
import { RealmService } from '../data/RealmService';
import type { Devise, ModePaiement } from '../data/records';
import { remembered } from '../data/remembered';
import { isStandIn } from '../data/standIns';
import type { NewRecord } from '../data/store/Stored';
import { ICONES_DISPONIBLES } from './ICONES_DISPONIBLES';
import { getCatalogDedupeKey, removeLocalModesSupersededByPull } from './removeLocalModesSupersededByPull';

/**
 * What a form hands in. Name and type are required even for an edit; for the rest, a new mode
 * takes a usual value and an edited one keeps what it has.
 */
type ModeSaisi = Pick<ModePaiement, 'libelle' | 'type'> &
  Partial<
    Pick<
      ModePaiement,
      'actif' | 'ordre' | 'icone' | 'library' | 'devise' | 'configuration' | 'tpeEnabled' | 'tpeType'
    >
  >;

const QUICK_MODE = 'quick_payment_mode_id';

/** Every mode, in order of creation. */
const modes = remembered(['ModePaiement'], (realm) => realm.all('ModePaiement').toArray());

/**
 * Copies before sorting, because the remembered list is shared between callers. Modes with the
 * same place stay in order of creation.
 */
const inOrder = (some: readonly ModePaiement[]) => some.toSorted((a, b) => a.ordre - b.ordre);

/** The ways in which a ticket can be paid. */
export const ModePaiementService = {
  TYPES,
  ICONES,
  LIBRARIES,

  isSystemMode,

  /** The values of a new mode, not yet stored. */
  createDefaultModePaiement,

  /** The mode of the one-tap payment: the chosen one, else cash, else any. */
  getQuickPaymentMode(): ModePaiement | null {
    return answerOr(null, 'Erreur getQuickPaymentMode:', () => {
      // The stored id may belong to a mode that has since been deleted or switched off, so it is
      // looked up among the usable ones and not by itself. It isn't cleared here: a chosen card
      // that is switched off gives way to cash, and is the one-tap mode again once it is switched
      // on.
      const chosen = ConfigurationManagerService.getConfiguration(QUICK_MODE);
      const usable = modes().filter((mode) => mode.actif && !isSystemMode(mode.type));
      return (
        usable.find((mode) => mode.id === chosen) ??
        usable.find(({ type }) => type === TYPES.ESPECES) ??
        usable.find(estEspeces) ??
        usable[0] ??
        null
      );
    });
  },

  // The id isn't checked here; getQuickPaymentMode passes over one that can't be used.
  setQuickPaymentMode(id: string): boolean {
    return answerOr(false, 'Erreur setQuickPaymentMode:', () =>
      ConfigurationManagerService.updateConfiguration(QUICK_MODE, id),
    );
  },

  async initializeDefaultModes(): Promise<void> {
    await ModePaiementService.ensureOfflineDefaultPaymentModes();
    await ModePaiementService.initializeTipModes();
  },

  /** Gives a register cash and card, unless it takes its modes from the back office. */
  async ensureOfflineDefaultPaymentModes(): Promise<void> {
    // A paired register gets its modes from the pull, so nothing is seeded there.
    if (await SorvakCloudService.isPaired()) return;
    answerOr(undefined, 'ensureOfflineDefaultPaymentModes:', () =>
      seedModes(RealmService.getRealm(), modesDeVente()),
    );
  },

  async initializeTipModes(): Promise<void> {
    // This calls the imported function of the same name, not the method itself, and hands it the
    // service rather than an open store.
    initializeTipModes(RealmService);
  },

  getCatalogDedupeKey,
  removeLocalModesSupersededByPull,

  /** What the payment dialog offers. */
  getActiveModes(): ModePaiement[] {
    // Tip modes are left out here and listed by getActiveTipModes, so an active mode appears in
    // just one of the two lists.
    return answerOr([], 'Erreur lors de la récupération des modes de paiement:', () =>
      inOrder(modes().filter((mode) => mode.actif && !isSystemMode(mode.type))),
    );
  },

  getActiveTipModes(): ModePaiement[] {
    return answerOr([], 'Erreur lors de la récupération des modes pourboire:', () =>
      inOrder(modes().filter((mode) => mode.actif && isSystemMode(mode.type))),
    );
  },

  /** The mode's `id`, also while it is inactive. */
  getTipModeId(type: string): string | null {
    // If several modes have this type, the one created first is taken.
    return answerOr(
      null,
      'Erreur lors de la récupération du mode pourboire:',
      () => modes().find((mode) => mode.type === type)?.id ?? null,
    );
  },

  getAllModes(): ModePaiement[] {
    // Inactive modes and tip modes are included.
    return answerOr([], 'Erreur lors de la récupération des modes de paiement:', () => inOrder(modes()));
  },

  createModePaiement(data: ModeSaisi): NewRecord<'ModePaiement'> {
    return logFailure('Erreur lors de la création du mode de paiement:', () => {
      // Gives the new mode its id and the usual icon for its type. For the icon and the library an
      // empty text falls back to these values too, whereas `actif` uses ?? so that an explicit
      // false is kept.
      const usual = createDefaultModePaiement(data.type, data.libelle, data.ordre);
      const mode = {
        ...usual,
        actif: data.actif ?? true,
        icone: data.icone || usual.icone,
        library: data.library || usual.library,
        devise: data.devise || null,
        configuration: data.configuration || null,
        tpeEnabled: data.tpeEnabled ?? false,
        tpeType: data.tpeType || null,
      };
      const realm = RealmService.getRealm();
      realm.write(() => realm.create('ModePaiement', mode));
      // The plain values are returned, not the stored record; the caller can read the new id from
      // them.
      return mode;
    });
  },

  /** Members that are left out stay as they are. False when there is no such mode. */
  updateModePaiement(id: string, data: ModeSaisi): boolean {
    return logFailure('Erreur lors de la mise à jour du mode de paiement:', () => {
      const realm = RealmService.getRealm();
      const mode = realm.find('ModePaiement', id);
      if (!mode || isStandIn('ModePaiement', mode)) return false;
      // An undefined member leaves the stored value alone, which is why an empty icon or library
      // is turned into undefined. A null currency or terminal is passed on as null and replaces
      // the stored one.
      realm.write(() =>
        realm.createOrUpdate('ModePaiement', {
          id,
          libelle: data.libelle,
          type: data.type,
          actif: data.actif,
          ordre: data.ordre,
          icone: data.icone || undefined,
          library: data.library || undefined,
          devise: data.devise,
          configuration: data.configuration,
          tpeEnabled: data.tpeEnabled,
          tpeType: data.tpeType,
          dateModification: new Date(),
        }),
      );
      return true;
    });
  },

  /** Payments made with it keep its `id`. False when there is no such mode. */
  deleteModePaiement(id: string): boolean {
    return logFailure('Erreur lors de la suppression du mode de paiement:', () =>
      deleteRecord('ModePaiement', id),
    );
  },

  // Numbers the modes from 1 by their place in the list, in a single write. An id without a mode
  // is skipped but keeps its number: X, a missing one and Y give 1 and 3. Modes that aren't listed
  // keep the place they had.
  reorderModes(ids: readonly string[]): true {
    return logFailure('Erreur lors de la réorganisation des modes de paiement:', () => {
      const realm = RealmService.getRealm();
      realm.write(() => {
        ids.forEach((id, position) => {
          const mode = realm.find('ModePaiement', id);
          if (!mode) return;
          mode.ordre = position + 1;
          mode.dateModification = new Date();
        });
      });
      return true;
    });
  },

  getAvailableTypes: () => Object.values(TYPES),
  getAvailableIcons: () => ICONES_DISPONIBLES,

  /** The currencies that a foreign-cash mode may take. */
  async getAvailableDevises(): Promise<Devise[]> {
    return answerOr([], 'Erreur lors du chargement des devises disponibles:', () => {
      // The currency the register counts in is ordinary cash, so it can't be foreign cash as well.
      const { code } = getDeviseActive();
      return devises().filter((devise) => devise.actif && devise.code !== code);
    });
  },

  /** Whether its payments run through a terminal. */
  isTpeEnabled: (mode: Pick<ModePaiement, 'tpeEnabled'> | null | undefined) => mode?.tpeEnabled === true,

  // Switching the terminal off leaves its kind stored, so the kind counts just while tpeEnabled is
  // set.
  getTpeType: (mode: Partial<Pick<ModePaiement, 'tpeEnabled' | 'tpeType'>> | null | undefined) =>
    mode?.tpeEnabled ? mode.tpeType : null,
};
