import { logFailure } from '../data/logFailure';
import { RealmService } from '../data/RealmService';
import { STAND_IN } from '../data/standIns';
import { isNot } from '../data/store/conditions';
import { defaultAccess } from './defaultAccess';
import { UserService } from './UserService';

/** Logs in without a PIN, until somebody gives it one. */
export const DEFAULT_MANAGER = {
  id: 'ql-default-utilisateur-manager',
  nom: 'Manager',
  prenom: '',
  pin: null,
  actif: true,
  groupeId: 'manager',
};

const isEmpty = (type: 'GroupeUtilisateur' | 'Permission' | 'Utilisateur') =>
  !RealmService.getReadable().all(type).exists();

/** Gives a register its first groups, rights and manager. */
export const UserInitializationService = {
  async initializeDefaultUserData(): Promise<void> {
    logFailure("Erreur lors de l'initialisation des données utilisateurs:", () => {
      if (isEmpty('GroupeUtilisateur') && isEmpty('Permission')) writeAll();
    });
  },

  createDefaultAdminUser(): void {
    UserService.createUser(DEFAULT_MANAGER);
  },

  /** Runs inside the caller's write transaction. */
  createMinimalAdminUser(): void {
    const now = new Date();
    RealmService.getRealm().createOrUpdate('Utilisateur', {
      ...DEFAULT_MANAGER,
      dateCreation: now,
      dateModification: now,
    });
  },

  /** For a register that is to be used before it has any staff. */
  createFirstManager(): void {
    const realm = RealmService.getRealm();
    const staff = realm.all('Utilisateur').where({ groupeId: isNot(STAND_IN.Utilisateur.groupeId) });
    if (staff.exists()) return;
    realm.write(() => {
      defaultAccess.seed(realm);
      UserInitializationService.createMinimalAdminUser();
    });
  },

  /**
   * Does nothing when there is a group or a permission already. Whoever has a write transaction open calls
   * `defaultAccess.seed` instead.
   */
  async initializeGroupsAndPermissionsOnly(): Promise<void> {
    logFailure("Erreur lors de l'initialisation des groupes et permissions:", () => {
      const realm = RealmService.getRealm();
      realm.write(() => defaultAccess.seed(realm));
    });
  },

  needsInitialization(): boolean {
    return isEmpty('GroupeUtilisateur') || isEmpty('Permission');
  },

  needsFullInitialization(): boolean {
    return UserInitializationService.needsInitialization() || isEmpty('Utilisateur');
  },

  /** Removes every operator, group and permission and starts anew; all of it or nothing. */
  async resetUserData(): Promise<void> {
    logFailure('Erreur lors de la réinitialisation:', () => {
      writeAll(['Utilisateur', 'GroupeUtilisateur', 'Permission']);
    });
  },

  getInitializationStats() {
    const realm = RealmService.getReadable();
    return {
      groups: realm.all('GroupeUtilisateur').count(),
      permissions: realm.all('Permission').count(),
      users: realm.all('Utilisateur').count(),
      needsInit: UserInitializationService.needsInitialization(),
    };
  },

  validateDataIntegrity(): { isValid: boolean; issues: string[] } {
    const realm = RealmService.getReadable();
    const issues = [
      ...realm
        .all('Utilisateur')
        .toArray()
        .filter(({ groupeId }) => groupeId && !realm.find('GroupeUtilisateur', groupeId))
        .map(({ nom, prenom, groupeId }) => `Utilisateur ${nom} ${prenom} a un groupe invalide: ${groupeId}`),
      ...realm
        .all('GroupeUtilisateur')
        .toArray()
        .filter(({ permissions }) => permissions.length === 0)
        .map(({ nom }) => `Groupe ${nom} n'a aucune permission`),
    ];
    return { isValid: issues.length === 0, issues };
  },
};

function writeAll(instead: readonly ('Utilisateur' | 'GroupeUtilisateur' | 'Permission')[] = []): void {
  const realm = RealmService.getRealm();
  realm.write(() => {
    for (const type of instead) realm.deleteAll(type);
    defaultAccess.write(realm);
    UserInitializationService.createMinimalAdminUser();
  });
}
