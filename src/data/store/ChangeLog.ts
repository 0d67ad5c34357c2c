/*
 * Gathers the net effect of a transaction by type and record number, from which `Followers` works
 * out what each listener hears.
 */
import type { StoredType } from './StoredType';

type TypeChanges = {
  readonly inserted: Set<number>;
  readonly changed: Set<number>;
  /** The ids of the deleted records, by number. */
  readonly deleted: Map<number, unknown>;
};

/** What a transaction has done so far, by record. */
export class ChangeLog extends Map<StoredType, TypeChanges> {
  inserted(type: StoredType, n: number): void {
    this.#of(type).inserted.add(n);
  }

  changed(type: StoredType, n: number): void {
    const changes = this.#of(type);
    // A record created in this transaction stays merely inserted.
    if (!changes.inserted.has(n)) changes.changed.add(n);
  }

  deleted(type: StoredType, n: number, id: unknown): void {
    const changes = this.#of(type);
    changes.changed.delete(n);
    // Created and deleted in one transaction, a record leaves no trace.
    if (!changes.inserted.delete(n)) changes.deleted.set(n, id);
  }

  #of(type: StoredType): TypeChanges {
    let changes = this.get(type);
    if (!changes) {
      changes = { inserted: new Set(), changed: new Set(), deleted: new Map() };
      this.set(type, changes);
    }
    return changes;
  }
}
