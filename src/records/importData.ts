/*
 * Stores the lists of records that a document holds by table. Keys become table names, the tables
 * are put in order, and one `RecordImport` takes all their records, so that its `finish` can
 * answer for the whole run.
 */
import { logFailure } from '../data/logFailure';
import { type TypeName, types } from '../data/schema/schemas';
import type { ObjectStore } from '../data/store/ObjectStore';
import { getTableNameFromKey, IMPORT_ORDER } from './IMPORT_ORDER';
import { RecordImport, type Skipped } from './RecordImport';

type Options = {
  /** Of the back office that sent the records. */
  readonly organizationId?: string | null;
};

/**
 * Creates or updates records by their ids, in the caller's write transaction or in one of its own. Bad records don't
 * stop it: it answers what it couldn't store.
 */
export function importData(
  realm: ObjectStore,
  data: unknown,
  tables: readonly string[] | null = null,
  { organizationId = null }: Options = {},
): readonly Skipped[] {
  return logFailure("Erreur lors de l'import des données:", () => {
    // With `tables` given, missing data is no error: each of them just gets a warning.
    if (!tables && (typeof data !== 'object' || data === null)) throw new TypeError('No data to import');
    const given = Object.entries(data ?? {}).map(
      ([key, records]) => [getTableNameFromKey(key), records] as const,
    );
    const wanted = new Set(tables ?? given.map(([table]) => table));
    // A set keeps the order of insertion: known tables come first, in `IMPORT_ORDER`, then the
    // others as they were named.
    const ordered = new Set<string>([...IMPORT_ORDER.filter((table) => wanted.has(table)), ...wanted]);

    const work = () => {
      const run = new RecordImport(realm, { organizationId });
      for (const table of ordered) {
        const found = given.filter(([name]) => name === table).map(([, records]) => records);
        if (found.length === 0) {
          console.warn('Aucune donnée trouvée pour la table', table);
          continue;
        }
        // Of several keys for one table only the longest list is read. Anything but a list counts
        // as -1, so even an empty list beats it.
        const [records] = found.toSorted((a, b) => lengthOf(b) - lengthOf(a));
        if (!Object.hasOwn(types, table)) run.skip(table, null, 'There is no such type');
        else if (!Array.isArray(records)) run.skip(table, null, 'Not a list of records');
        else for (const record of records) run.add(table as TypeName, record);
      }
      return run.finish();
    };
    return realm.isWriting ? work() : realm.write(work);
  });
}

const lengthOf = (records: unknown) => (Array.isArray(records) ? records.length : -1);
