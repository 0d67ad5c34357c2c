import { StoredList } from './StoredList';
import type { Column, Row, StoredType } from './StoredType';

const INSIDE = Symbol('inside');

/** What stands behind a live record: its number, and its row as last looked up. */
export class Inside {
  #row: Row | undefined;
  #seen: number;

  constructor(
    readonly type: StoredType,
    readonly n: number,
    row: Row | undefined,
  ) {
    this.#row = row;
    this.#seen = row ? type.changes : -1;
  }

  /** The row as it is now; none after the record's deletion. */
  get current(): Row | undefined {
    if (this.#seen !== this.type.changes) {
      this.#row = this.type.row(this.n);
      this.#seen = this.type.changes;
    }
    return this.#row;
  }

  get row(): Row {
    const row = this.current;
    if (!row) throw new Error(`This record of ${this.type.name} has been deleted`);
    return row;
  }
}

/** The inside of a live record; none for any other value. */
export function insideOf(value: unknown): Inside | undefined {
  return typeof value === 'object' && value !== null ? (value as { [INSIDE]?: Inside })[INSIDE] : undefined;
}

type Reader = (inside: Inside) => unknown;

/**
 * How the live records of a type answer. They are proxies, so that a record can be spread, listed and printed
 * like the plain object that its TypeScript type promises.
 */
export function recordHandler(type: StoredType): ProxyHandler<Inside> {
  const fields = new Map<string | symbol, Reader>();
  for (const name of Object.keys(type.schema.properties)) {
    const member = type.member(name)!;
    fields.set(
      name,
      member instanceof StoredList
        ? ({ row }) => member.values(row[0] as number)
        : columnReader(type, member),
    );
  }
  const names = [...fields.keys()];
  const readers = new Map<string | symbol, Reader>([
    ...fields,
    [INSIDE, (inside) => inside],
    ['isValid', (inside) => inside.current !== undefined],
    ['toJSON', (inside) => () => printed(inside, fields)],
  ]);
  return {
    get: (inside, key) => readers.get(key)?.(inside),
    set(inside, key, value) {
      type.home.setField(inside, String(key), value);
      return true;
    },
    has: (_, key) => readers.has(key),
    ownKeys: () => names,
    getOwnPropertyDescriptor(inside, key) {
      const read = fields.get(key);
      return read && { value: read(inside), enumerable: true, configurable: true, writable: true };
    },
  };
}

function columnReader(type: StoredType, { property, place }: Column): Reader {
  switch (property.kind) {
    case 'link': {
      const { target } = property;
      return ({ row }) => (row[place] === null ? null : type.home.type(target).record(row[place] as number));
    }
    case 'boolean':
      return ({ row }) => (row[place] === null ? null : row[place] === 1);
    case 'date':
      return ({ row }) => (row[place] === null ? null : new Date(row[place] as number));
    default:
      return ({ row }) => row[place];
  }
}

/** The fields with the ids of linked records in place of the records, which may lead back here. */
function printed(inside: Inside, fields: ReadonlyMap<string | symbol, Reader>): Record<string, unknown> {
  const plain = (value: unknown) => (insideOf(value) ? (value as { id: unknown }).id : value);
  return Object.fromEntries(
    [...fields].map(([name, read]) => {
      const value = read(inside);
      return [name, Array.isArray(value) ? value.map(plain) : plain(value)];
    }),
  );
}
