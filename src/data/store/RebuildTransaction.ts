import type { DatabaseCopy, HeldFile, SqlValue } from '../../platform/DatabaseFile';
import { ChangeLog } from './ChangeLog';
import { PART_AT_MOST } from './largeFile';
import type { MemoryDatabase } from './MemoryDatabase';
import type { StoredType } from './StoredType';
import { WriteTransaction } from './WriteTransaction';

/** Whoever listens looks at everything again, and needn't know what has changed. */
class NoLog extends ChangeLog {
  override inserted(): void {}
  override changed(): void {}
  override deleted(): void {}
}

/**
 * A transaction that may replace everything. It changes a copy of the file, which counts for nobody yet. So it can commit
 * part by part, and what concerns whole tables never comes into the page.
 */
export class RebuildTransaction extends WriteTransaction {
  override readonly log = new NoLog();
  readonly #copy: DatabaseCopy;
  #isSaving = false;
  readonly #open: (held: HeldFile | null) => MemoryDatabase;

  constructor(copy: DatabaseCopy, open: (held: HeldFile | null) => MemoryDatabase) {
    super(open(copy.hold()), { write: (piece) => copy.write(piece), abandon() {} });
    this.#copy = copy;
    this.#open = open;
  }

  override run(sql: string, values: readonly SqlValue[] = []): void {
    super.run(sql, values);
    if (this.#isSaving || this.outbox.sent < PART_AT_MOST) return;
    this.save();
    this.#takeUp();
  }

  override save(): void {
    this.#isSaving = true;
    super.save();
    this.#isSaving = false;
  }

  override runWhole(sql: string, values: readonly SqlValue[] = []): void {
    this.#runWhole([[sql, ...values]]);
  }

  override deleteAll(types: readonly StoredType[]): void {
    const statements: string[] = [];
    for (const type of types) {
      for (const { type: holder, column } of type.linksHere)
        if (!types.includes(holder))
          statements.push(
            `UPDATE "${holder.name}" SET "${column.name}" = NULL WHERE "${column.name}" IS NOT NULL`,
          );
      for (const list of type.listsHere)
        if (!types.includes(list.owner)) statements.push(`DELETE FROM "${list.table}"`);
      for (const list of type.lists) statements.push(`DELETE FROM "${list.table}"`);
      statements.push(`DELETE FROM "${type.name}"`);
    }
    this.#runWhole(statements.map((sql) => [sql]));
    for (const type of types) {
      type.forgetAll();
      for (const { type: holder } of type.linksHere) holder.forgetAll();
      for (const list of type.listsHere) list.owner.forgetAll();
    }
  }

  /** Nothing can be added any more, and all of it is on the disk. */
  finish(): void {
    this.seal();
    this.save();
    this.memory.close();
    this.#copy.finish();
  }

  replace(): void {
    this.#copy.replace();
  }

  override undo(): boolean {
    this.memory.close();
    try {
      this.#copy.drop();
    } catch (error) {
      // The next start drops it.
      console.error('[data] A copy of the database could not be dropped:', error);
    }
    return true;
  }

  #runWhole(runs: readonly (readonly [sql: string, ...values: SqlValue[]])[]): void {
    this.save();
    this.#copy.write({
      first: true,
      statements: runs.map(([sql]) => sql),
      runs: runs.map(([, ...values], place) => [place, ...values]),
      last: true,
    });
    this.#takeUp();
  }

  #takeUp(): void {
    const before = this.memory;
    this.memory = this.#open(this.#copy.hold());
    before.close();
    this.memory.begin();
  }
}
