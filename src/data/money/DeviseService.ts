/*
 * Keeps the currency records: reads and sorts them, changes them in transactions, converts amounts
 * and brings in new rates. A rate is the worth of one unit in the default currency, which itself
 * stands at 1, so rates make sense only together and only for that default. Lists and lookups go
 * through `answerOr`, which gives a harmless answer on failure, whereas creating, updating and
 * deleting go through `logFailure`, which writes the error to the console and throws it on. Rates
 * come from `ExchangeRateService` and are turned round by `tauxSelonCours` before they are stored.
 */
import { answerOr } from '../answerOr';
import { logFailure } from '../logFailure';
import { RealmService } from '../RealmService';
import type { Devise } from '../records';
import type { ObjectStore } from '../store/ObjectStore';
import { createDeviseFromCode, createDevisesFor, createFirstDevises } from './createDeviseFromCode';
import { devises, findDevise } from './devises';
import { ExchangeRateService } from './ExchangeRateService';
import { getDeviseActive } from './getDeviseActive';
import { arrondiCentime } from './roundToStep';
import { tauxSelonCours } from './tauxDeChange';

/**
 * What an operator may edit. `code` is left out because it is set only at creation.
 */
type DeviseSaisie = Pick<Devise, 'libelle' | 'symbole' | 'tauxChange' | 'actif' | 'ordre'> &
  Partial<Pick<Devise, 'controleFondCaisse'>>;
type NouvelleDevise = Pick<Devise, 'code' | 'libelle' | 'symbole'> & Partial<DeviseSaisie>;

/**
 * `toSorted` sorts a copy and leaves the given list as it is; currencies with the same `ordre`
 * keep their sequence.
 */
const inOrder = (some: readonly Devise[]) => some.toSorted((a, b) => a.ordre - b.ordre);

/**
 * Throws before a transaction is opened, so an unknown id changes nothing.
 */
function requireDevise(realm: ObjectStore, id: string): Devise {
  const devise = realm.find('Devise', id);
  if (!devise) throw new Error('Devise non trouvée');
  return devise;
}

/** The currencies that the register knows, and what they are worth. */
export const DeviseService = {
  getAllDevises(): Devise[] {
    return answerOr([], 'Erreur lors de la récupération des devises:', () => inOrder(devises()));
  },

  getActiveDevises(): Devise[] {
    return answerOr([], 'Erreur lors de la récupération des devises actives:', () =>
      inOrder(devises().filter((devise) => devise.actif)),
    );
  },

  getDeviseById(id: string): Devise | null {
    return answerOr(
      null,
      'Erreur lors de la récupération de la devise:',
      () => devises().find((devise) => devise.id === id) ?? null,
    );
  },

  getDeviseByCode(code: string): Devise | null {
    return answerOr(null, 'Erreur lors de la récupération de la devise par code:', () => findDevise(code));
  },

  createDevise(data: NouvelleDevise): true {
    return logFailure('Erreur lors de la création de la devise:', () => {
      const realm = RealmService.getRealm();
      const now = new Date();
      realm.write(() =>
        realm.create('Devise', {
          id: RealmService.generateUUID(),
          code: data.code.toUpperCase(),
          libelle: data.libelle,
          symbole: data.symbole,
          tauxChange: data.tauxChange || 1,
          actif: data.actif !== false,
          ordre: data.ordre ?? 0,
          controleFondCaisse: data.controleFondCaisse === true,
          dateCreation: now,
          dateModification: now,
        }),
      );
      return true;
    });
  },

  /** Whether the cash of a foreign currency is counted. Until then the register's own is, marked or not. */
  countsForeign(): boolean {
    const own = getDeviseActive().code;
    return devises().some((devise) => devise.actif && devise.controleFondCaisse && devise.code !== own);
  },

  /** The code stays the same for good. The first foreign currency to be counted leaves the own one counted, too. */
  updateDevise(id: string, data: DeviseSaisie): true {
    return logFailure('Erreur lors de la mise à jour de la devise:', () => {
      const realm = RealmService.getRealm();
      const devise = requireDevise(realm, id);
      const own = findDevise(getDeviseActive().code);
      // Must be worked out before the write, which itself makes this currency a counted one.
      // Example: CHF is the own currency and unmarked; when EUR is saved as active and counted,
      // CHF is marked along with it. Editing the own currency never counts as the first foreign
      // one.
      const isFirst =
        !DeviseService.countsForeign() && data.actif && data.controleFondCaisse && own?.id !== id;
      realm.write(() => {
        if (own && isFirst) own.controleFondCaisse = true;
        devise.libelle = data.libelle;
        devise.symbole = data.symbole;
        devise.tauxChange = data.tauxChange;
        devise.actif = data.actif;
        devise.ordre = data.ordre;
        // Leaving the field out clears the mark.
        devise.controleFondCaisse = data.controleFondCaisse === true;
        devise.dateModification = new Date();
      });
      return true;
    });
  },

  deleteDevise(id: string): true {
    return logFailure('Erreur lors de la suppression de la devise:', () => {
      const realm = RealmService.getRealm();
      const devise = requireDevise(realm, id);
      realm.write(() => realm.delete(devise));
      return true;
    });
  },

  /** The default currency's record, added when it is missing. */
  getDefaultDevise(): Devise | null {
    return answerOr(null, 'Erreur lors de la récupération de la devise par défaut:', () => {
      const code = getDeviseActive().code;
      const known = devises().find((devise) => devise.code === code);
      if (known) return known;
      const realm = RealmService.getRealm();
      // This read can therefore write: the missing record gets rate 1 and comes first in the
      // order.
      return realm.write(() => createDeviseFromCode(realm, code, 1, 0));
    });
  },

  /** The amount comes back unchanged when one of the currencies is unknown. */
  convertirMontant(montant: number, source: string, cible: string): number {
    return answerOr(montant, 'Erreur lors de la conversion:', () => {
      const [de, vers] = [findDevise(source), findDevise(cible)];
      if (!de || !vers) throw new Error('Devise source ou cible non trouvée');
      // Goes through the default currency: 10 CHF at 0.95 are worth 9.5 EUR when EUR stands at 1.
      // The result is rounded to the cent, not to the smallest amount that can be paid.
      return arrondiCentime((montant * de.tauxChange) / vers.tauxChange);
    });
  },

  /** Gives a register without any currency the first two. */
  initializeDefaultDevises(): void {
    answerOr(undefined, "Erreur lors de l'initialisation des devises par défaut:", () => {
      // One record is enough to stop here, so currencies that an operator has set up are kept.
      if (devises().length > 0) return;
      const realm = RealmService.getRealm();
      realm.write(() => createFirstDevises(realm, getDeviseActive().code));
    });
  },

  /** Starts again with the default currency and one other. */
  forceInitializeDefaultDevises(): void {
    answerOr(undefined, "Erreur lors de l'initialisation forcée des devises par défaut:", () => {
      const code = getDeviseActive().code;
      const realm = RealmService.getRealm();
      // Deleting and creating share one transaction, so no reader finds the register without
      // currencies in between.
      realm.write(() => {
        realm.deleteAll('Devise');
        createDevisesFor(realm, code);
      });
    });
  },

  /** Applies the latest rates, all or none. A currency that they don't tell of keeps its rate. */
  updateExchangeRates(): Promise<true> {
    return logFailure('Erreur lors de la mise à jour des taux:', async () => {
      // `true` passes over the kept rates, but they still stand in when the request fails. The
      // wait comes before the transaction, whose work runs without a pause.
      const rates = await ExchangeRateService.getExchangeRates(true);
      const defaut = getDeviseActive().code;
      // If not even the default currency gets a rate, the answer doesn't fit it, and everything is
      // refused before the first record changes.
      if (tauxSelonCours(rates, defaut, defaut) === null) {
        throw new Error('Impossible de récupérer les taux de change');
      }
      RealmService.getRealm().write(() => {
        for (const devise of devises()) {
          const taux = tauxSelonCours(rates, devise.code, defaut);
          // The modification date stays, too, so it tells when this currency's rate was really
          // set.
          if (taux === null) continue;
          devise.tauxChange = taux;
          devise.dateModification = new Date();
        }
      });
      return true;
    });
  },

  /** Updates the rates when they are kept up to date automatically and a day has passed. */
  autoSyncExchangeRates(): Promise<boolean> {
    return answerOr(
      false,
      'Erreur lors de la synchronisation automatique:',
      async () =>
        (await ExchangeRateService.isAutoSyncEnabled()) &&
        (await ExchangeRateService.needsUpdate()) &&
        DeviseService.updateExchangeRates(),
    );
  },

  // The switch and the date live in the platform's key-value storage, not in the currency records.
  isAutoSyncEnabled: () => ExchangeRateService.isAutoSyncEnabled(),
  setAutoSyncEnabled: (actif: boolean) => ExchangeRateService.setAutoSyncEnabled(actif),
  getLastExchangeRateUpdate: () => ExchangeRateService.getLastUpdateDate(),
};
