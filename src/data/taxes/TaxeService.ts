/*
 * Stores the VAT rates that the rules of tax profiles refer to by id. Changes run in a write
 * transaction under `logFailure`; reads go through `answerOr`, with null or an empty list as the
 * fallback. The full list and the lookup by id share one remembered question, while the lookup by
 * code asks the database. Seeding must happen before that of the profiles, whose rules find their
 * taxes by code.
 */
import { answerOr } from '../answerOr';
import { deleteRecord } from '../deleteRecord';
import { logFailure } from '../logFailure';
import { RealmService } from '../RealmService';
import type { Taxe } from '../records';
import { remembered } from '../remembered';
import type { NewRecord } from '../store/Stored';
import { seedTaxes } from './seedTaxes';

/**
 * The code is missing here on purpose: seeded rules are matched to taxes by it, and `NewTaxe` adds
 * it for creation only.
 */
type TaxeChanges = Partial<
  Pick<
    Taxe,
    'libelle' | 'taux' | 'actif' | 'ordre' | 'description' | 'referenceComptable' | 'inclureDansPrix'
  >
>;
type NewTaxe = TaxeChanges & Pick<Taxe, 'code' | 'libelle' | 'taux'>;

/**
 * Holds inactive taxes as well, so a rule that names one still finds its rate.
 */
const taxes = remembered(['Taxe'], (realm) => realm.all('Taxe').sortBy('ordre').toArray());

/** The rates of VAT. */
export const TaxeService = {
  createTaxe(data: NewTaxe): NewRecord<'Taxe'> {
    return logFailure('Erreur lors de la création de la taxe:', () => {
      const now = new Date();
      // Only code, label and rate are required. A tax is active and included in the price unless
      // the caller says otherwise.
      const taxe = {
        id: RealmService.generateUUID(),
        code: data.code,
        libelle: data.libelle,
        taux: data.taux,
        actif: data.actif ?? true,
        ordre: data.ordre ?? 0,
        description: data.description ?? '',
        referenceComptable: data.referenceComptable ?? '',
        inclureDansPrix: data.inclureDansPrix ?? true,
        dateCreation: now,
        dateModification: now,
      };
      const realm = RealmService.getRealm();
      realm.write(() => realm.create('Taxe', taxe));
      return taxe;
    });
  },

  /** The code stays the same for good. Null when there is no such tax. */
  updateTaxe(id: string, data: TaxeChanges): Taxe | null {
    return logFailure('Erreur lors de la mise à jour de la taxe:', () => {
      const realm = RealmService.getRealm();
      const taxe = realm.find('Taxe', id);
      if (!taxe) return null;
      realm.write(() => {
        // An empty label keeps the old one, so a tax can't lose its name.
        taxe.libelle = data.libelle || taxe.libelle;
        // Only null or undefined keeps the old rate: changing 7.7 to 0 does store 0.
        taxe.taux = data.taux ?? taxe.taux;
        taxe.actif = data.actif ?? taxe.actif;
        taxe.ordre = data.ordre ?? taxe.ordre;
        // Unlike the label, the description and the accounting reference can be emptied with an
        // empty string.
        taxe.description = data.description ?? taxe.description;
        taxe.referenceComptable = data.referenceComptable ?? taxe.referenceComptable;
        taxe.inclureDansPrix = data.inclureDansPrix ?? taxe.inclureDansPrix;
        taxe.dateModification = new Date();
      });
      return taxe;
    });
  },

  /** The rules that name it stay; their rate is 0 then. False when there is no such tax. */
  deleteTaxe(id: string): boolean {
    return logFailure('Erreur lors de la suppression de la taxe:', () => deleteRecord('Taxe', id));
  },

  getAllTaxes(): readonly Taxe[] {
    return answerOr([], 'Erreur lors du chargement des taxes:', () => taxes());
  },

  getTaxeById(id: string): Taxe | null {
    return answerOr(
      null,
      'Erreur lors de la récupération de la taxe:',
      () => taxes().find((taxe) => taxe.id === id) ?? null,
    );
  },

  getTaxeByCode(code: string): Taxe | null {
    // Creation doesn't check that a code is new; of several taxes with the same code, one is
    // returned.
    return answerOr(null, 'Erreur lors de la récupération de la taxe par code:', () =>
      RealmService.getReadable().all('Taxe').where({ code }).first(),
    );
  },

  /** Does nothing on a register that has a tax already. */
  async initializeDefaultTaxes(pays = 'CH'): Promise<void> {
    // The write is over before the promise is returned, and a failure is logged without rejecting
    // it.
    answerOr(undefined, "Erreur lors de l'initialisation des taxes:", () => {
      const realm = RealmService.getRealm();
      realm.write(() => seedTaxes(realm, pays));
    });
  },
};
