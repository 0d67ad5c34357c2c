import { whenCartIsFree } from '../../cart/operation/whenCartIsFree';
import { hasUnstoredMoney } from '../../cart/paiements/hasUnstoredMoney';
import { isCodeCaisseCloudLocked } from '../../cloud/client/deviceState';
import { replaceBase } from '../../cloud/replaceBase';
import { REGISTER_EMPTIED_EVENT } from '../../data/REGISTER_EMPTIED_EVENT';
import { RealmService } from '../../data/RealmService';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { rebuildSurely } from '../../data/writeSurely';
import { TextError } from '../../i18n/TextError';
import { deviceEvents } from '../../platform/deviceEvents';
import { Emitter } from '../../platform/Emitter';
import { messageOf } from '../../platform/messageOf';
import { platform } from '../../platform/platform';
import { EXPORT_TABLES } from '../../records/EXPORT_TABLES';
import { backupFailure, type Failure } from '../files/backupFailure';
import { importSettings } from '../files/backupSettings';
import { inTurn } from '../inTurn';
import { isBackupFile, openBackup } from './BackupSource';
import { replaceRecords } from './replaceRecords';

type RestoreOptions = {
  /** Deletes what the register holds; otherwise records that the backup lacks stay. */
  readonly clearExisting?: boolean;
  /** Every exported type unless given. */
  readonly tables?: readonly string[] | null;
  /** Ends a restore that hasn't begun to write. */
  readonly signal?: AbortSignal;
  /** Hears now and then how much is done, between 0 and 1. */
  readonly onProgress?: (share: number) => void;
};

export type Restored = {
  readonly success: true;
  /** When the backup was made. */
  readonly date: unknown;
  readonly metadata: unknown;
  readonly restoredSettings: number;
  /** How many records couldn't be read, by type. */
  readonly missing: Readonly<Record<string, number>>;
};

export type RestoreResult = Restored | Failure;

/** The share of a restore that goes into reading the backup; then its records are connected. */
const READING = 0.9;

/** Tells that the register holds other data now, once all of it is stored. */
export const restoreEvents = new Emitter<{ restored: Restored }>();

/** Brings a backup back, all of it at one moment: when it fails, the register is as it was. */
export const backupRestore = {
  restoreBackup: (path: string, options?: RestoreOptions): Promise<RestoreResult> =>
    backupRestore.restoreBackupFromData({ file: path }, options),

  /** Takes a whole document, or the file that holds one. Meanwhile nothing can be stored. */
  async restoreBackupFromData(backup: unknown, options: RestoreOptions = {}): Promise<RestoreResult> {
    try {
      const restored = await whenCartIsFree(async () => {
        // It would be lost with the cart.
        if (hasUnstoredMoney()) throw new TextError('services.backup.moneyInCart');
        return inTurn(() => replaceBase(() => restore(backup, options)));
      });
      restoreEvents.emit('restored', restored);
      return restored;
    } catch (error) {
      console.error('Erreur lors de la restauration depuis les données:', error);
      return backupFailure(error);
    }
  },

  /** Other versions are no hindrance: the import takes what it knows. */
  checkCompatibility(_payload?: unknown) {
    try {
      RealmService.getRealm();
      return { compatible: true } as const;
    } catch (error) {
      return { compatible: false, reason: messageOf(error) } as const;
    }
  },

  clearDatabase(realm: ObjectStore, tables: readonly string[] = EXPORT_TABLES): void {
    realm.write(() => realm.deleteAll(...EXPORT_TABLES.filter((table) => tables.includes(table))));
  },
};

async function restore(
  payload: unknown,
  { clearExisting = false, tables = null, signal, onProgress }: RestoreOptions,
): Promise<Restored> {
  const isEmpty = !isBackupFile(payload) && !(payload as { readonly data?: unknown } | null)?.data;
  if (isEmpty || tables?.length === 0) throw new TextError('services.backup.invalid');
  const { compatible, reason } = backupRestore.checkCompatibility(payload);
  if (!compatible) throw new Error(`Sauvegarde incompatible: ${reason}`);
  const isCodeKept = await isCodeCaisseCloudLocked();
  const backup = await openBackup(payload, (share) => onProgress?.(READING * share));
  try {
    signal?.throwIfAborted();
    const { head, missing } = await rebuildSurely(() =>
      replaceRecords(RealmService.getRealm(), backup, { clearExisting, tables, isCodeKept }),
    );
    deviceEvents.emit(REGISTER_EMPTIED_EVENT);
    const restoredSettings = await importSettings(head.settings);
    return { success: true, date: head.date, metadata: head.metadata, restoredSettings, missing };
  } finally {
    backup.close();
    // What stays there goes with the next one, and the register holds its new data whether it does or not.
    if (isBackupFile(payload) && payload.isTemporary)
      await platform.files.delete(payload.file).catch(() => {});
  }
}
