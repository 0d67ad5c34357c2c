import { Emitter } from '../platform/Emitter';
import { generateUUID } from './generateUUID';
import { MigrationService } from './MigrationService';
import { initializeTipModes } from './payment_modes/seedModes';
import type { ObjectStore } from './store/ObjectStore';
import { RegisterStore } from './store/RegisterStore';

/** The one handle on the register's database. */
class RealmServiceClass {
  #realm: RegisterStore | null = null;
  #opening: Promise<RegisterStore> | null = null;
  readonly #waiting = new Set<() => void>();
  readonly #events = new Emitter<Record<'cutOff', void>>();

  /** May be called at any time and any number of times; an open database is used again. */
  async init(): Promise<ObjectStore> {
    try {
      this.#opening ??= this.#open();
      this.#realm = await this.#opening;
    } catch (error) {
      console.error("Erreur lors de l'initialisation de Realm:", error);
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
    const realm =
      this.#realm ?? new RegisterStore(MigrationService.getRealmConfig(), () => this.#events.emit('cutOff'));
    if (realm.isClosed) await realm.open();
    return realm;
  }

  /** For writers. Throws as long as nothing can be stored. */
  getRealm(): ObjectStore {
    const realm = this.getReadable();
    if (realm.isClosed) {
      console.warn('Realm est fermé, réinitialisation...');
      throw new Error('Realm est fermé. Réinitialisez avec init().');
    }
    return realm;
  }

  /** For whatever only reads: answers also while the device is away, when `getRealm` throws. */
  getReadable(): ObjectStore {
    if (!this.#realm) throw new Error("Realm n'est pas initialisé. Appelez init() d'abord.");
    return this.#realm;
  }

  /** Hears when the database takes no more writes until it is opened again; returns the function that ends it. */
  onCutOff(listener: () => void): () => void {
    return this.#events.on('cutOff', listener);
  }

  /** Whether there is data to read. It stays there while the device is away. */
  isReady(): boolean {
    return this.#realm !== null;
  }

  /** Whether changes can be stored now. */
  takesWrites(): boolean {
    return this.#realm?.isClosed === false;
  }

  /** Resolves at once unless the data are being replaced: what others tell meanwhile has to wait, and isn't lost. */
  async whenRebuilt(): Promise<void> {
    await this.#realm?.rebuilt;
  }

  /** Resolves as soon as the database is open, for what starts before it. */
  async whenReady(): Promise<void> {
    if (!this.isReady()) await new Promise<void>((resolve) => this.#waiting.add(resolve));
  }

  /** Resolves as soon as changes can be stored, for what has to be written down even if the device is away. */
  async whenWritable(): Promise<void> {
    await this.whenRebuilt();
    while (!this.takesWrites()) await new Promise<void>((resolve) => this.#waiting.add(resolve));
  }

  /** Tidies up behind the sales of a large database, when nobody waits; to be called now and then. */
  async shortenLog(): Promise<void> {
    await this.#realm?.shortenLog();
  }

  close(): void {
    this.#realm?.close();
    this.#realm = null;
  }

  getSchemaVersion(): number {
    return this.#realm?.schemaVersion ?? 0;
  }

  generateUUID(): string {
    return generateUUID();
  }
}

export const RealmService = new RealmServiceClass();
