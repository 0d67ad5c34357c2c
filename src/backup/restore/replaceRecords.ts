import type { TypeName } from '../../data/schema/schemas';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { defaultAccess } from '../../operators/defaultAccess';
import { hasManager } from '../../operators/hasManager';
import { UserInitializationService } from '../../operators/UserInitializationService';
import { EXPORT_TABLES } from '../../records/EXPORT_TABLES';
import { getTableNameFromKey } from '../../records/IMPORT_ORDER';
import { RecordImport } from '../../records/RecordImport';
import type { BackupHead, BackupSource } from './BackupSource';
import { keepIdentity } from './keepIdentity';

export const INVALID = 'Données de sauvegarde invalides';

/** They are many, and lead to the others: read last, they find these in their place. */
const OF_SALES = ['Ticket', 'LigneTicket', 'PaiementTicket', 'SousArticle', 'InfosLigne', 'RecuCB'];

export type Replacement = {
  readonly clearExisting: boolean;
  readonly tables: readonly string[] | null;
  /** The back office gave this register its code. */
  readonly isCodeKept: boolean;
};

export type Replaced = {
  readonly head: BackupHead;
  /** How many records couldn't be stored, by type. */
  readonly missing: Readonly<Record<string, number>>;
};

/** Inside the caller's write transaction, and fails rather than leave the register without what it should have got. */
export function replaceRecords(
  realm: ObjectStore,
  backup: BackupSource,
  { clearExisting, tables, isCodeKept }: Replacement,
): Replaced {
  const wanted = EXPORT_TABLES.filter((table) => tables?.includes(table) ?? true);
  const putBack = keepIdentity(realm, isCodeKept);
  if (clearExisting) realm.deleteAll(...wanted);

  const run = new RecordImport(realm);
  const given = new Map<string, number>();
  const read = (isTurn: (type: string) => boolean) =>
    backup.read(
      (key) => {
        const type = getTableNameFromKey(key);
        return wanted.includes(type as never) && isTurn(type);
      },
      (key, record) => {
        const type = getTableNameFromKey(key) as TypeName;
        given.set(type, (given.get(type) ?? 0) + 1);
        run.add(type, record);
      },
    );
  const head = read((type) => !OF_SALES.includes(type));
  read((type) => OF_SALES.includes(type));
  if (given.size === 0) throw new Error(INVALID);

  const missing: Record<string, number> = {};
  for (const { type } of run.finish()) missing[type] = (missing[type] ?? 0) + 1;
  const lost = [...given].find(([type, count]) => (missing[type] ?? 0) >= count);
  if (lost) throw new Error(`${INVALID}: ${lost[0]}`);

  putBack();
  if (wanted.includes('Utilisateur')) {
    defaultAccess.seed(realm);
    if (!hasManager(realm)) UserInitializationService.createMinimalAdminUser();
  }
  return { head, missing };
}
