/*
 * Stores tax profiles and the rules that tie a profile and a condition to a tax. Changes look up
 * the record and alter it inside one write transaction, wrapped in `logFailure`; reads are wrapped
 * in `answerOr` and fall back to null or an empty list. Most reads share the two remembered
 * questions below, and only the lookup by name asks the database directly. A rule holds nothing
 * but the id of its tax, so the rate itself comes from `TaxeService`.
 */
import { answerOr } from '../answerOr';
import { deleteRecord } from '../deleteRecord';
import { logFailure } from '../logFailure';
import { RealmService } from '../RealmService';
import type { ProfilTaxe, ProfilTaxeRegle } from '../records';
import { remembered } from '../remembered';
import type { NewRecord } from '../store/Stored';
import { seedProfils } from './seedProfils';

/**
 * The id and the dates are left out: callers can't set them, and each update stamps the
 * modification date itself.
 */
type ProfilChanges = Partial<Pick<ProfilTaxe, 'nom' | 'description' | 'actif' | 'ordre'>>;
type NewProfil = ProfilChanges & Pick<ProfilTaxe, 'nom' | 'description'>;

/**
 * Inactive profiles are included. A profile created without `ordre` gets 0 and so sorts before
 * those with a positive one.
 */
const profils = remembered(['ProfilTaxe'], (realm) => realm.all('ProfilTaxe').sortBy('ordre').toArray());
/**
 * Both rule lookups start from this list, so an inactive rule counts as absent for them.
 */
const activeRegles = remembered(['ProfilTaxeRegle'], (realm) =>
  realm.all('ProfilTaxeRegle').where({ actif: true }).toArray(),
);

/** Tax profiles: which tax a family's articles carry, by the way in which they are consumed. */
export const ProfilTaxeService = {
  createProfilTaxe(data: NewProfil): NewRecord<'ProfilTaxe'> {
    return logFailure('Erreur lors de la création du profil de taxe:', () => {
      const now = new Date();
      const profil = {
        id: RealmService.generateUUID(),
        nom: data.nom,
        description: data.description,
        actif: data.actif ?? true,
        ordre: data.ordre ?? 0,
        dateCreation: now,
        dateModification: now,
      };
      const realm = RealmService.getRealm();
      realm.write(() => realm.create('ProfilTaxe', profil));
      // The caller gets the plain object that was written, not the stored record.
      return profil;
    });
  },

  /** Null when there is no such profile. */
  updateProfilTaxe(id: string, data: ProfilChanges): ProfilTaxe | null {
    return logFailure('Erreur lors de la mise à jour du profil de taxe:', () => {
      const realm = RealmService.getRealm();
      const profil = realm.find('ProfilTaxe', id);
      if (!profil) return null;
      realm.write(() => {
        // An empty name or description keeps the old one, so neither can be cleared here.
        profil.nom = data.nom || profil.nom;
        profil.description = data.description || profil.description;
        // `??` and not `||`, since false and 0 are values to store: with `||` a profile could not
        // be switched off or moved to position 0.
        profil.actif = data.actif ?? profil.actif;
        profil.ordre = data.ordre ?? profil.ordre;
        profil.dateModification = new Date();
      });
      return profil;
    });
  },

  /** Its rules and its links to families go with it. False when there is no such profile. */
  deleteProfilTaxe(id: string): boolean {
    return logFailure('Erreur lors de la suppression du profil de taxe:', () => {
      const realm = RealmService.getRealm();
      const profil = realm.find('ProfilTaxe', id);
      if (!profil) return false;
      // One transaction for all three deletions, so that no rule or family link is left pointing
      // to a profile that is gone.
      realm.write(() => {
        // Asks the database and not `activeRegles`, so that inactive rules are deleted too.
        realm.delete(realm.all('ProfilTaxeRegle').where({ profilId: id }));
        realm.delete(realm.all('FamilleProfilTaxe').where({ profilTaxeId: id }));
        realm.delete(profil);
      });
      return true;
    });
  },

  getAllProfils(): readonly ProfilTaxe[] {
    return answerOr([], 'Erreur lors du chargement des profils de taxe:', () => profils());
  },

  getProfilById(id: string): ProfilTaxe | null {
    return answerOr(
      null,
      'Erreur lors de la récupération du profil de taxe:',
      () => profils().find((profil) => profil.id === id) ?? null,
    );
  },

  getProfilByNom(nom: string): ProfilTaxe | null {
    // Creating a profile doesn't check that its name is new; of several with the same name, one is
    // returned.
    return answerOr(null, 'Erreur lors de la récupération du profil par nom:', () =>
      RealmService.getReadable().all('ProfilTaxe').where({ nom }).first(),
    );
  },

  addRegleToProfil(
    profilId: string,
    taxeId: string,
    condition: string,
    ordre = 0,
  ): NewRecord<'ProfilTaxeRegle'> {
    // Neither id is looked up, so the caller must pass those of a stored profile and a stored tax.
    // Seeded rules count from 1, so a rule added without `ordre` comes before them.
    return logFailure("Erreur lors de l'ajout de la règle:", () => {
      const now = new Date();
      const regle = {
        id: RealmService.generateUUID(),
        profilId,
        taxeId,
        condition,
        ordre,
        actif: true,
        dateCreation: now,
        dateModification: now,
      };
      const realm = RealmService.getRealm();
      realm.write(() => realm.create('ProfilTaxeRegle', regle));
      return regle;
    });
  },

  /** The active rules, in their order. */
  getReglesByProfil(profilId: string): ProfilTaxeRegle[] {
    // `filter` makes a new array, so sorting it in place leaves the remembered list as it was.
    return answerOr([], 'Erreur lors du chargement des règles:', () =>
      activeRegles()
        .filter((regle) => regle.profilId === profilId)
        .sort((a, b) => a.ordre - b.ordre),
    );
  },

  /** Only a rule for exactly this condition; one for all of them doesn't stand in. */
  getRegleByProfilAndCondition(profilId: string, condition: string): ProfilTaxeRegle | null {
    return answerOr(
      null,
      'Erreur lors de la récupération de la règle:',
      () =>
        activeRegles().find((regle) => regle.profilId === profilId && regle.condition === condition) ?? null,
    );
  },

  /** False when there is no such rule. */
  updateRegle(id: string, data: Pick<ProfilTaxeRegle, 'taxeId' | 'condition'>): boolean {
    return logFailure('Erreur lors de la mise à jour de la règle:', () => {
      const realm = RealmService.getRealm();
      const regle = realm.find('ProfilTaxeRegle', id);
      if (!regle) return false;
      // Both values are replaced as given, without falling back to the old ones. The rule keeps
      // its profile, its position and its active state.
      realm.write(() => {
        regle.taxeId = data.taxeId;
        regle.condition = data.condition;
        regle.dateModification = new Date();
      });
      return true;
    });
  },

  /** False when there is no such rule. */
  deleteRegle(id: string): boolean {
    return logFailure('Erreur lors de la suppression de la règle:', () =>
      deleteRecord('ProfilTaxeRegle', id),
    );
  },

  /** Does nothing on a register that has a profile already. The taxes come first. */
  async initializeDefaultProfils(pays = 'CH'): Promise<void> {
    // A failure is logged and not passed on, so the promise resolves all the same. Rules left out
    // for want of a tax aren't added by a later call, because the profiles exist by then.
    answerOr(undefined, "Erreur lors de l'initialisation des profils de taxe:", () => {
      const realm = RealmService.getRealm();
      realm.write(() => seedProfils(realm, pays));
    });
  },
};
