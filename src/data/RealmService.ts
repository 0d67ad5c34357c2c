import { generateUUID } from './generateUUID';
import { MigrationService } from './MigrationService';
import { initializeTipModes } from './payment_modes/seedModes';
import type { ObjectStore } from './store/ObjectStore';
import { RegisterStore } from './store/RegisterStore';

/** The one handle on the register's database. */
class RealmServiceClass {
  #realm: RegisterStore | null = null;
  #ready = false;
  #opening: Promise<RegisterStore> | null = null;
  readonly #waiting = new Set<() => void>();

  /** May be called at any time and any number of times; an open database is used again. */
  async init(): Promise<ObjectStore> {
    try {
      this.#opening ??= this.#open();
      this.#realm = await this.#opening;
      this.#ready = true;
    } catch (error) {
      console.error("Erreur lors de l'initialisation de Realm:", error);
      this.#ready = false;
      throw error;
    } finally {
      this.#opening = null;
    }
    initializeTipModes(this);
    for (const goOn of this.#waiting) goOn();
    this.#waiting.clear();
    return this.#realm;
  }

  async #open(): Promise<RegisterStore> {
    const realm = this.#realm ?? new RegisterStore(MigrationService.getRealmConfig());
    if (realm.isClosed) await realm.open();
    return realm;
  }

  getRealm(): ObjectStore {
    const realm = this.getReadable();
    if (realm.isClosed) {
      console.warn('Realm est fermé, réinitialisation...');
      this.#ready = false;
      throw new Error('Realm est fermé. Réinitialisez avec init().');
    }
    return realm;
  }

  /** Answers reads also while the device is away: the cart must not get another currency or rate of VAT then. */
  getReadable(): ObjectStore {
    if (!this.#realm) throw new Error("Realm n'est pas initialisé. Appelez init() d'abord.");
    return this.#realm;
  }

  isReady(): boolean {
    return this.#ready && this.#realm !== null;
  }

  /** Resolves as soon as the database is open, for what starts before it. */
  async whenReady(): Promise<void> {
    if (!this.isReady()) await new Promise<void>((resolve) => this.#waiting.add(resolve));
  }

  close(): void {
    this.#realm?.close();
    this.#realm = null;
    this.#ready = false;
  }

  getSchemaVersion(): number {
    return this.#realm?.schemaVersion ?? 0;
  }

  generateUUID(): string {
    return generateUUID();
  }
}

export const RealmService = new RealmServiceClass();
