/*
 * Stores the records of an import one at a time and repairs the links between them at the end.
 * `add` writes what it can at once and notes what it can't settle yet: lines without their ticket,
 * links to records that haven't come, parts that their ticket didn't list. `finish`, or
 * `finishInSteps` for a caller that wants to pause in between, works through these notes in a
 * fixed order, and must come after the last `add`. Records already stored are remembered by type
 * and id to spare repeated lookups.
 */
import type { Property } from '../data/schema/properties';
import { type TypeName, types } from '../data/schema/schemas';
import type { ObjectStore } from '../data/store/ObjectStore';
import type { RecordChanges, Stored } from '../data/store/Stored';
import { toEnd } from '../data/store/toEnd';
import { ADDED_FIELDS } from '../data/upgrade/ADDED_FIELDS';
import { isObject } from '../platform/isObject';
import { messageOf } from '../platform/messageOf';
import { idOf } from './idOf';
import { OptionGroupRepair } from './OptionGroupRepair';
import { readField } from './readField';
import { type InputRecord, readInputFields } from './readInputFields';

/** What couldn't be stored; without an id a whole table, or a record that brought none. */
export type Skipped = { readonly type: string; readonly id: string | null; readonly reason: string };

type Options = {
  /** Of the back office; it reads the operators' encrypted PINs. */
  readonly organizationId?: string | null;
  /** Whether new records may be older than some of their required fields. */
  readonly fillsIn?: boolean;
  /** Most of what their lists lead to comes after them, and is only looked for in the end. */
  readonly connectsLater?: boolean;
};

type Id = string | number;
type AnyRecord = Stored<TypeName>;
type Properties = Readonly<Record<string, Property>>;

/**
 * Counted for each type. A full map is dropped as a whole, which costs only new lookups.
 */
const REMEMBERED_AT_MOST = 10_000;

/** The lists of a ticket, by the type of what they hold. */
const TICKET_LISTS = { LigneTicket: 'lignes', PaiementTicket: 'paiements' } as const;
type TicketPart = keyof typeof TICKET_LISTS;

/**
 * Brings the records of one document into the caller's write transaction. They come one by one, in whatever order;
 * `finish` connects them. A record that can't be stored is skipped and told.
 */
export class RecordImport {
  readonly #skipped: Skipped[] = [];
  readonly #found = new Map<TypeName, Map<Id, AnyRecord>>();
  readonly #linesWithoutTicket: InputRecord[] = [];
  /** Lines and payments of tickets whose own record hasn't listed them. */
  readonly #unlisted: { readonly type: TicketPart; readonly id: Id; readonly ticket: Id }[] = [];
  /**
   * Tickets whose own record brought a list of lines or payments. That list is taken as complete,
   * so parts aren't added to it afterwards.
   */
  readonly #listed = { LigneTicket: new Set<Id>(), PaiementTicket: new Set<Id>() };
  readonly #optionGroups: OptionGroupRepair;

  /**
   * New options that came without a tax rate; they get the one of their line once links are in
   * place.
   */
  readonly #untaxedOptions: Id[] = [];
  readonly #realm: ObjectStore;
  readonly #options: Options;

  constructor(realm: ObjectStore, options: Options = {}) {
    this.#realm = realm;
    this.#options = options;
    this.#optionGroups = new OptionGroupRepair(realm);
  }

  skip(type: string, id: unknown, reason: string): void {
    this.#skipped.push({ type, id: id === undefined || id === null ? null : String(id), reason });
  }

  add(type: TypeName, record: unknown): void {
    try {
      if (!isObject(record)) throw new TypeError('Not a record');
      // A line waits for `finish` when its ticket is neither stored nor imported yet, as lines may
      // come before their tickets.
      if (type === 'LigneTicket' && !this.#find('Ticket', idOf(record.ticket ?? record.ticketId)))
        this.#linesWithoutTicket.push(record);
      else this.#store(type, record);
    } catch (error) {
      // What isn't wrong with the record, such as a full disk, ends the whole import.
      if (!(error instanceof TypeError)) throw error;
      this.skip(type, isObject(record) ? record.id : null, messageOf(error));
    }
  }

  /** Answers what was skipped. */
  finish(): readonly Skipped[] {
    return toEnd(this.finishInSteps());
  }

  *finishInSteps(): Generator<void, readonly Skipped[]> {
    // `splice(0)` empties the list before the loop, because `add` puts a line back when its ticket
    // is still missing. What the list holds afterwards is therefore just the lines to be skipped.
    for (const line of this.#linesWithoutTicket.splice(0)) {
      this.add('LigneTicket', line);
      yield;
    }
    yield* this.#realm.connect();
    for (const { id } of this.#linesWithoutTicket) this.skip('LigneTicket', id, 'Its ticket is missing');
    // Comes after `connect`, since an option may get its line only there. An option without a line
    // or a rate gets 0.
    for (const id of this.#untaxedOptions) {
      const option = this.#realm.find('SousArticle', String(id));
      if (option) option.tauxTVA = option.ligneTicket?.tauxTVA ?? 0;
    }
    yield* this.#listParts();
    this.#optionGroups.run();
    if (this.#skipped.length > 0) console.warn('Éléments non importés:', this.#skipped);
    return this.#skipped;
  }

  #store(type: TypeName, input: InputRecord): void {
    // Must come before the write, as it compares the record with what the store holds until now.
    this.#optionGroups.note(type, input);
    const record = readInputFields[type]?.(input, this.#realm, this.#options.organizationId ?? null) ?? input;
    const values: Record<string, unknown> = {};
    const later: [string, readonly unknown[]][] = [];
    for (const [name, property] of Object.entries(types[type] as Properties)) {
      const value = record[name];
      // A field that the input doesn't have stays out of the values, unlike one that is null.
      if (value === undefined) continue;
      const { kind } = property;
      const { target } = property as { readonly target: TypeName };
      if (kind === 'textList') {
        if (Array.isArray(value))
          values[name] = value
            .map(idOf)
            .filter((one) => one !== null)
            .map(String);
      } else if (kind !== 'link' && kind !== 'list') {
        values[name] = readField(kind, value);
      } else if (kind === 'link') {
        const found = this.#find(target, idOf(value));
        // An explicit null clears the link. An id that isn't found yet is kept for `connect`.
        if (found || value === null) values[name] = found;
        else later.push([name, [idOf(value)]]);
      } else if (Array.isArray(value)) {
        const ids = this.#idsOf(target, value);
        const isLate = this.#options.connectsLater && ids.length > 0;
        // With `connectsLater` the lookups are spared: the lone null stands for "not all found"
        // and sends the list to `later`. Without it, one missing element is enough to put off the
        // whole list, so that it isn't stored in part.
        const found = isLate ? [null] : ids.map((id) => this.#find(target, id));
        if (found.includes(null)) later.push([name, ids]);
        else values[name] = found;
      }
    }
    if (this.#options.fillsIn) this.#fillIn(type, values);
    const stored = this.#write(type, values);
    const { id } = stored;
    // Needs the stored record, so it can only follow the write.
    for (const [name, ids] of later) this.#realm.connectLater(stored, name, ids);
    this.#notePart(type, id, record);
  }

  #fillIn(type: TypeName, values: Record<string, unknown>): void {
    const lacking = Object.entries(ADDED_FIELDS[type] ?? {}).filter(
      ([name]) => (values[name] ?? null) === null,
    );
    // Only new records are filled in. For one that exists, the defaults would overwrite values
    // that the document merely left out.
    if (lacking.length === 0 || this.#find(type, idOf(values))) return;
    Object.assign(values, Object.fromEntries(lacking));
    if (type === 'SousArticle' && lacking.some(([name]) => name === 'tauxTVA'))
      this.#untaxedOptions.push(idOf(values)!);
  }

  #write(type: TypeName, values: Record<string, unknown>): AnyRecord {
    return this.#realm.createOrUpdate(type, values as RecordChanges<TypeName>) as AnyRecord;
  }

  /** The ids of a list's elements; those that come along as records are stored. */
  #idsOf(target: TypeName, value: readonly unknown[]): readonly Id[] {
    // Elements that are whole records go through `add` first, so that the lookup by id finds them.
    // A faulty one is skipped by itself and doesn't stop the record that holds it.
    for (const element of value) if (isObject(element)) this.add(target, element);
    // Keeps the order and drops repeated ids: a, b, a gives a, b.
    return [...new Set(value.map(idOf).filter((id) => id !== null))];
  }

  #find(type: TypeName, id: Id | null): AnyRecord | null {
    if (id === null) return null;
    let known = this.#found.get(type);
    if (!known || known.size >= REMEMBERED_AT_MOST) {
      known = new Map();
      this.#found.set(type, known);
    }
    const found = known.get(id) ?? (this.#realm.find(type, id as never) as AnyRecord | null);
    // Only hits are remembered. A record that is missing now may be stored later in the same
    // import.
    if (found) known.set(id, found);
    return found;
  }

  #notePart(type: TypeName, id: Id, record: InputRecord): void {
    if (type === 'Ticket') {
      for (const [part, list] of Object.entries(TICKET_LISTS) as [TicketPart, string][])
        if (Array.isArray(record[list])) this.#listed[part].add(id);
    } else if (type === 'LigneTicket' || type === 'PaiementTicket') {
      const ticket = idOf(record.ticket);
      // Saves a note when the ticket has already come with its list. If the ticket comes later,
      // `#listParts` checks again.
      if (ticket !== null && !this.#listed[type].has(ticket)) this.#unlisted.push({ type, id, ticket });
    }
  }

  *#listParts(): Generator<void, void> {
    for (const { type, id, ticket } of this.#unlisted) {
      // Asked once more, since the ticket's own record may have come after this part.
      const holder = this.#listed[type].has(ticket) ? null : this.#realm.find('Ticket', String(ticket));
      const part = this.#realm.find(type, String(id));
      if (!holder || !part) continue;
      // Read anew for each part, so that it holds the parts appended in earlier rounds; a list
      // read once would lose them.
      const list: readonly { readonly id: string }[] = holder[TICKET_LISTS[type]];
      if (!list.some(({ id }) => id === part.id))
        this.#write('Ticket', { id: holder.id, [TICKET_LISTS[type]]: [...list, part] });
      yield;
    }
  }
}
