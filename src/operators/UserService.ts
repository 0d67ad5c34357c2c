import { answerOr } from '../data/answerOr';
import { RealmService } from '../data/RealmService';
import type { GroupeUtilisateur, Permission, Utilisateur } from '../data/records';
import type { ObjectStore } from '../data/store/ObjectStore';
import { tellOthers } from '../data/tellOthers';
import { TextError } from '../i18n/TextError';
import { copyOperator } from './copyOperator';
import { defaultAccess } from './defaultAccess';
import { findGroup } from './findGroup';
import { keepManager } from './keepManager';
import { nextFreeId } from './nextFreeId';
import { normalizeGroupId } from './normalizeGroupId';
import type { Operator } from './Operator';
import type { PermissionCode } from './PermissionCode';

type NewOperator = Pick<Utilisateur, 'nom' | 'prenom'> &
  Partial<Pick<Utilisateur, 'id' | 'pin' | 'actif' | 'groupeId'>>;

type Marker = { nfcCardId: string | null } | { dallasBadgeId: string | null };
type TakenKey = 'users.errors.nfcCardTaken' | 'users.errors.badgeTaken';
type OperatorChanges = Partial<Omit<Utilisateur, 'id' | 'isValid'>>;

function write<R>(work: (realm: ObjectStore) => R): R {
  const realm = RealmService.getRealm();
  return realm.write(() => keepManager(realm, () => work(realm)));
}

function operators(utilisateurs: Iterable<Utilisateur>): Operator[] {
  const realm = RealmService.getReadable();
  return Array.from(utilisateurs, (utilisateur) => copyOperator(realm, utilisateur));
}

const NOT_TOLD = 'Opérateur non transmis aux autres caisses:';

/** Other registers get the operators from the back office alone. */
function tellOperator(type: 'USER_CREATED' | 'USER_UPDATED', utilisateur: Utilisateur): void {
  tellOthers(NOT_TOLD, type, () => UserService._serializeUserForSync(utilisateur));
}

/** A card or a badge belongs to one operator at most. */
function bind(userId: string, marker: Marker, refusal: TakenKey): Utilisateur | null {
  const [value] = Object.values(marker);
  const holders = value ? RealmService.getReadable().all('Utilisateur').where(marker) : [];
  for (const { id, prenom, nom } of holders) {
    if (id !== userId) throw new TextError(refusal, { operator: `${prenom} ${nom}`.trim() });
  }
  return UserService.updateUser(userId, marker);
}

/**
 * The operators, their groups and what each group may do. Every write opens its own transaction, and is refused if
 * it took the last manager away; whoever has one open already takes `defaultAccess` or writes the records itself.
 */
export const UserService = {
  normalizeGroupId,

  /** A system group that may do nothing at all gets its first rights back. */
  ensureSystemGroupPermissionsHydrated(groupId: unknown): void {
    findGroup(RealmService.getReadable(), groupId);
  },

  createDefaultGroups(): void {
    write(defaultAccess.writeGroups);
  },

  createDefaultPermissions(): void {
    write(defaultAccess.writePermissions);
  },

  assignPermissionsToGroups(): void {
    write(defaultAccess.assign);
  },

  /** Also sets back the system groups of a register in use. */
  initializeDefaultData(): void {
    write(defaultAccess.write);
  },

  /** What is told of an operator: everything but the PIN. Null when it can't be read. */
  _serializeUserForSync(utilisateur: Utilisateur) {
    try {
      const { id, nom, prenom, actif, dateCreation, dateModification, derniereConnexion } = utilisateur;
      return {
        id,
        nom,
        prenom,
        actif,
        dateCreation: (dateCreation ?? new Date()).toISOString(),
        dateModification: dateModification?.toISOString() ?? null,
        derniereConnexion: derniereConnexion?.toISOString() ?? null,
        groupeId: utilisateur.groupeId || null,
        nfcCardId: utilisateur.nfcCardId || null,
        dallasBadgeId: utilisateur.dallasBadgeId || null,
      };
    } catch (error) {
      console.warn('[UserService] Erreur sérialisation utilisateur pour sync:', error);
      return null;
    }
  },

  /** With the id of an existing operator it replaces that one, which keeps its card, badge and last log-in. */
  createUser({ id, nom, prenom, pin, actif = true, groupeId }: NewOperator): Operator {
    const realm = RealmService.getRealm();
    const utilisateur = write((realm) =>
      realm.createOrUpdate('Utilisateur', {
        id: id || nextFreeId(realm, 'Utilisateur'),
        nom,
        prenom,
        pin: pin || null,
        actif,
        dateCreation: new Date(),
        groupeId: normalizeGroupId(groupeId) ?? 'caissier',
      }),
    );
    tellOperator('USER_CREATED', utilisateur);
    return copyOperator(realm, utilisateur);
  },

  /** Writes the members given, a null too. Null when there is no such operator. */
  updateUser(userId: string, changes: OperatorChanges): Utilisateur | null {
    const realm = RealmService.getRealm();
    const utilisateur = realm.find('Utilisateur', userId);
    if (!utilisateur) return null;
    const groupe = 'groupeId' in changes ? { groupeId: normalizeGroupId(changes.groupeId) } : {};
    write((realm) =>
      realm.createOrUpdate('Utilisateur', {
        ...changes,
        ...groupe,
        id: userId,
        dateModification: new Date(),
      }),
    );
    tellOperator('USER_UPDATED', utilisateur);
    return utilisateur;
  },

  /** Only a note, and no edit: nobody else hears of it, and one that can't be stored keeps nobody out. */
  noteLogin(id: string): void {
    answerOr(null, 'Dernière connexion non enregistrée:', () => {
      const realm = RealmService.getRealm();
      return realm.write(() => realm.createOrUpdate('Utilisateur', { id, derniereConnexion: new Date() }));
    });
  },

  deleteUser(userId: string): void {
    const utilisateur = RealmService.getRealm().find('Utilisateur', userId);
    if (!utilisateur) return;
    write((realm) => realm.delete(utilisateur));
    tellOthers(NOT_TOLD, 'USER_DELETED', () => ({ id: userId }));
  },

  getAllUsers(): Operator[] {
    return operators(RealmService.getReadable().all('Utilisateur').sortBy('nom'));
  },

  getUserById(userId: string): Operator | null {
    const utilisateur = RealmService.getReadable().find('Utilisateur', userId);
    return utilisateur && copyOperator(RealmService.getReadable(), utilisateur);
  },

  deleteGroup(groupId: string): void {
    const groupe = RealmService.getRealm().find('GroupeUtilisateur', groupId);
    if (groupe) write((realm) => realm.delete(groupe));
  },

  getAllGroups(): GroupeUtilisateur[] {
    return RealmService.getReadable().all('GroupeUtilisateur').sortBy('nom').toArray();
  },

  /** Takes an id, an older name of a system group, or a group's name. */
  getGroupById(groupId: unknown): GroupeUtilisateur | null {
    return findGroup(RealmService.getReadable(), groupId);
  },

  getAllPermissions(): Permission[] {
    return RealmService.getReadable().all('Permission').sortBy('categorie').toArray();
  },

  getGroupPermissions(groupId: string): readonly Permission[] {
    return RealmService.getReadable().find('GroupeUtilisateur', groupId)?.permissions ?? [];
  },

  getUserPermissions(userId: string): readonly Permission[] {
    const realm = RealmService.getReadable();
    return findGroup(realm, realm.find('Utilisateur', userId)?.groupeId)?.permissions ?? [];
  },

  /** Doesn't ask whether the operator is active: that is asked at the log-in. */
  hasPermission(userId: string, code: PermissionCode): boolean {
    return UserService.getUserPermissions(userId).some(({ id }) => id === code);
  },

  getUsersByGroup(groupId: unknown): Operator[] {
    const id = (normalizeGroupId(groupId) ?? '').toLowerCase();
    const utilisateurs = RealmService.getReadable().all('Utilisateur').toArray();
    return operators(utilisateurs.filter(({ groupeId }) => groupeId?.toLowerCase() === id));
  },

  changeUserGroup(userId: string, groupeId: string | null): void {
    UserService.updateUser(userId, { groupeId });
  },

  getUserStats() {
    const realm = RealmService.getReadable();
    const utilisateurs = realm.all('Utilisateur');
    const groupes = realm.all('GroupeUtilisateur').toArray();
    return {
      totalUsers: utilisateurs.count(),
      activeUsers: utilisateurs.where({ actif: true }).count(),
      totalGroups: groupes.length,
      usersByGroup: groupes.map(({ id, nom }) => ({
        groupName: nom,
        count: utilisateurs.where({ groupeId: id }).count(),
      })),
    };
  },

  /** Throws, with a text for the user, when another operator holds the card. Null takes the card away. */
  setNfcCard(userId: string, nfcCardId: string | null): Utilisateur | null {
    return bind(userId, { nfcCardId }, 'users.errors.nfcCardTaken');
  },

  /** Active or not. */
  getUserByNfcCard(nfcCardId: string): Operator | null {
    return operators(RealmService.getReadable().all('Utilisateur').where({ nfcCardId }).limit(1))[0] ?? null;
  },

  /** Throws, with a text for the user, when another operator holds the badge. Null takes the badge away. */
  setDallasBadge(userId: string, dallasBadgeId: string | null): Utilisateur | null {
    return bind(userId, { dallasBadgeId }, 'users.errors.badgeTaken');
  },

  /** Active or not. */
  getUserByDallasBadge(dallasBadgeId: string): Operator | null {
    return (
      operators(RealmService.getReadable().all('Utilisateur').where({ dallasBadgeId }).limit(1))[0] ?? null
    );
  },
};
