import { RealmService } from '../data/RealmService';
import type { GroupeUtilisateur, Permission, Utilisateur } from '../data/records';
import { Emitter } from '../platform/Emitter';
import { platform } from '../platform/platform';
import { storedJson } from '../platform/storedJson';
import { normalizeGroupId } from './normalizeGroupId';
import type { Operator } from './Operator';
import type { PermissionCode } from './PermissionCode';
import { UserService } from './UserService';

const STORED_LOGIN = 'currentUser';

type LoggedIn = {
  readonly operator: Operator;
  /** Tells whether the operator still exists: a catalogue pull may delete all of them and create them again. */
  readonly record: Utilisateur | null;
  /** Of the records from which the operator was read. */
  readonly revision: number | null;
};

/** Null as long as nothing can be read. */
function revisionNow(): number | null {
  if (!RealmService.isReady()) return null;
  const realm = RealmService.getReadable();
  return realm.revision('Utilisateur') + realm.revision('GroupeUtilisateur');
}

/** The operator who works at this register. Whoever logs an operator in has tested the PIN, card or badge. */
class AuthServiceClass {
  #loggedIn: LoggedIn | null = null;
  readonly #events = new Emitter<{ changed: undefined }>();

  /** Tells of each log-in, log-out and change of operator; returns the function that ends it. */
  readonly onChange = (listener: () => void): (() => void) => this.#events.on('changed', listener);

  /** False when the log-in couldn't be stored; it holds all the same. */
  async login(operator: Operator): Promise<boolean> {
    this.#hold(operator);
    this.#events.emit('changed');
    const { id, nom, prenom, groupeId } = operator;
    const entry = { id, nom, prenom, groupeId, derniereConnexion: new Date().toISOString() };
    try {
      await platform.keyValue.set(STORED_LOGIN, JSON.stringify(entry));
      return true;
    } catch (error) {
      console.error('Erreur lors de la connexion:', error);
      return false;
    }
  }

  /** False when the stored log-in couldn't be removed; the operator is logged out all the same. */
  async logout(): Promise<boolean> {
    this.#loggedIn = null;
    this.#events.emit('changed');
    try {
      await platform.keyValue.remove(STORED_LOGIN);
      return true;
    } catch (error) {
      console.error('Erreur lors de la déconnexion:', error);
      return false;
    }
  }

  isLoggedIn(): boolean {
    return this.#loggedIn !== null;
  }

  /** The operator as stored now; one who was deactivated since the log-in stays. Null once the operator is gone. */
  readonly getCurrentUser = (): Operator | null => {
    if (!this.#loggedIn) return null;
    try {
      const { operator, record, revision } = this.#loggedIn;
      const isThere = record?.isValid ?? false;
      if (isThere && [revision, null].includes(revisionNow())) return operator;
      const again = UserService.getUserById(operator.id);
      if (!again || !(isThere || again.actif)) return null;
      this.#hold(again);
      return again;
    } catch {
      return null;
    }
  };

  /** Takes back the operator of the last run. */
  async restoreSession(): Promise<boolean> {
    try {
      if (!RealmService.isReady()) await RealmService.init();
      const entry = await storedJson<{ readonly id: string } | null>(STORED_LOGIN, null);
      if (!entry) return false;
      const operator = UserService.getUserById(entry.id);
      if (operator?.actif) {
        this.#hold(operator);
        this.#events.emit('changed');
        return true;
      }
    } catch (error) {
      console.error('Erreur lors de la restauration de la session:', error);
    }
    await this.logout();
    return false;
  }

  /** Asks what the operator's group may do now. */
  hasPermission(code: PermissionCode): boolean {
    const operator = this.#operatorWithData();
    return operator !== null && UserService.hasPermission(operator.id, code);
  }

  /** Takes an id or an older name of a system group. */
  isInGroup(groupId: string): boolean {
    const groupe = this.getUserGroup();
    return groupe !== null && groupe.id === normalizeGroupId(groupId);
  }

  getUserGroup(): GroupeUtilisateur | null {
    return this.#operatorWithData() && UserService.getGroupById(this.#loggedIn?.record?.groupeId);
  }

  isAdmin(): boolean {
    return this.isInGroup('manager');
  }

  isResponsable(): boolean {
    return this.isInGroup('responsable');
  }

  isCaissier(): boolean {
    return this.isInGroup('caissier');
  }

  getSessionInfo() {
    const operator = this.#operatorWithData();
    const permissions: readonly Permission[] = operator ? UserService.getUserPermissions(operator.id) : [];
    return {
      isAuthenticated: this.isLoggedIn(),
      user: this.getCurrentUser(),
      group: this.getUserGroup(),
      permissions,
    };
  }

  #hold(operator: Operator): void {
    const record = RealmService.isReady()
      ? RealmService.getReadable().find('Utilisateur', operator.id)
      : null;
    this.#loggedIn = { operator, record, revision: revisionNow() };
  }

  #operatorWithData(): Operator | null {
    return RealmService.isReady() ? this.getCurrentUser() : null;
  }
}

export const AuthService = new AuthServiceClass();
