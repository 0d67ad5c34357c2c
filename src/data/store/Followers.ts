import type { TypeName } from '../schema/schemas';
import type { ChangeLog } from './ChangeLog';
import type { ChangeListener, Changes } from './ObjectStore';
import type { StoreQuery } from './StoreQuery';

type Numbers = { inserted: number[]; changed: number[]; deleted: unknown[] };

/** Those who hear of every commit that touches the records they follow. */
export class Followers {
  readonly #followers = new Set<Follower>();
  readonly #waiting: (() => void)[] = [];

  add(query: StoreQuery<TypeName>, listener: ChangeListener<TypeName>): () => void {
    const follower = new Follower(query, listener);
    this.#followers.add(follower);
    return () => {
      this.#followers.delete(follower);
    };
  }

  /**
   * Tells of a commit and returns when everybody has heard. When a listener writes in its turn, the others first
   * hear what they still had to hear, so that nobody learns of two commits in the wrong order.
   */
  tell(log: ChangeLog): void {
    for (const follower of this.#followers) {
      const numbers = follower.touchedBy(log);
      if (numbers) this.#waiting.push(() => this.#followers.has(follower) && follower.tell(numbers));
    }
    for (let next = this.#waiting.shift(); next; next = this.#waiting.shift()) next();
  }

  /** A transaction was undone: looks again at who belongs to which set. */
  lookAgain(): void {
    for (const follower of this.#followers) follower.lookAgain();
  }

  /** The records were loaded anew, and nobody knows what has changed. */
  reloaded(): void {
    this.lookAgain();
    for (const follower of this.#followers) follower.tell({ inserted: [], changed: [], deleted: [] });
  }
}

class Follower {
  /** The numbers of the followed records; none when every record of the type is followed. */
  #members: Set<number> | undefined;

  constructor(
    readonly query: StoreQuery<TypeName>,
    readonly listener: ChangeListener<TypeName>,
  ) {
    this.lookAgain();
  }

  lookAgain(): void {
    this.#members = this.query.isWholeType ? undefined : new Set(this.query.numbers());
  }

  touchedBy(log: ChangeLog): Numbers | undefined {
    const numbers = this.#members ? this.#changesOfSet(this.#members, log) : this.#changesOfType(log);
    const { inserted, changed, deleted } = numbers;
    return inserted.length + changed.length + deleted.length > 0 ? numbers : undefined;
  }

  tell({ inserted, changed, deleted }: Numbers): void {
    const { type } = this.query;
    // A listener that heard earlier may have deleted some of them since.
    const records = (numbers: number[]) => numbers.filter((n) => type.row(n)).map((n) => type.record(n));
    try {
      this.listener({
        inserted: records(inserted),
        changed: records(changed),
        deleted,
      } as unknown as Changes<TypeName>);
    } catch (error) {
      console.error(`[data] A listener to ${type.name} failed:`, error);
    }
  }

  #changesOfType(log: ChangeLog): Numbers {
    const own = log.get(this.query.type);
    return {
      inserted: [...(own?.inserted ?? [])],
      changed: [...(own?.changed ?? [])],
      deleted: [...(own?.deleted.values() ?? [])],
    };
  }

  #changesOfSet(members: Set<number>, log: ChangeLog): Numbers {
    const { query } = this;
    const own = log.get(query.type);
    const whole = query.dependsOnMore(log);
    if (!own && !whole) return { inserted: [], changed: [], deleted: [] };

    // As long as each record decides for itself, only the touched ones can have come or gone.
    const touched = [...(own?.inserted ?? []), ...(own?.changed ?? []), ...(own?.deleted.keys() ?? [])];
    const present = new Set((whole ? query : query.among(touched)).numbers());
    const gone = (whole ? [...members] : touched).filter((n) => members.has(n) && !present.has(n));
    const inserted = [...present].filter((n) => !members.has(n));
    const changed = [...present].filter((n) => members.has(n) && own?.changed.has(n));
    for (const n of gone) members.delete(n);
    for (const n of inserted) members.add(n);
    return {
      inserted,
      changed,
      deleted: gone.map((n) => own?.deleted.get(n) ?? query.type.row(n)?.[1]),
    };
  }
}
