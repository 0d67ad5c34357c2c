export type Tier = 'none' | 'reporting' | 'full';

export type Row = {
  /** None: the row was deleted. */
  readonly payload?: Readonly<Record<string, unknown>>;
  /** A count, or else when the row was changed. */
  readonly version: number | string;
  readonly changedAt: number;
};

/** Settings for devices, by their names. */
export type Profile = {
  readonly profile_id: string;
  readonly profile_name: string;
  /** Another one with each change. */
  readonly profile_updated_at: string;
  readonly values: object;
};

/** What its guests see between two sales. */
export type GuestContent = {
  readonly config_id: string;
  readonly rev: string;
  /** The other members of the answer, as they are. */
  readonly looks?: object;
  /** By the names under which the back office gives them out. */
  readonly pictures?: Readonly<Record<string, { readonly type: string; readonly bytes: Uint8Array }>>;
};

/** A business location as the back office knows it. */
export class House {
  /** Of the catalogue, by "type:id". */
  readonly rows = new Map<string, Row>();
  tier: Tier = 'reporting';
  /** It is master of the catalogue: registers only pull, or edit through it. */
  locked = false;
  /** Takes new rows from registers even when it has a catalogue. */
  takesCreations = false;
  /** A pull without dates names deleted rows, too. */
  tellsAllDeletions = false;
  /** A pull doesn't name types of which there is nothing to say. */
  leavesOutEmptyLists = false;
  /** Ids of the orders to fetch the catalogue again, until a register has done so. */
  resyncs: readonly string[] = [];
  /** Ids of the orders to read the profile again, until a device has done so. */
  configUpdates: readonly string[] = [];
  /** What was sold, by the tickets' ids, as it came last. */
  readonly sales = new Map<string, object>();
  /** How often the registers were told to erase their sales, and everything. */
  wipes = { sales: 0, full: 0 };
  /** Which of these wipes each device has carried out. */
  readonly wiped = new Map<string, House['wipes']>();
  /** What registers are set to, and what customer displays are. */
  profile: Profile | null = null;
  displayProfile: Profile | null = null;
  guestContent: GuestContent | null = null;
  /** When something was last changed. */
  clock = 0;

  constructor(
    readonly id: string,
    public name = id,
    readonly organizationId = 'organisation',
  ) {}

  get virgin(): boolean {
    return ![...this.rows.values()].some(({ payload }) => payload);
  }

  /** Changes or, without a payload, deletes a row. Whoever gives a number as its version has it counted from there. */
  write(key: string, payload?: Row['payload'], version?: number): Row {
    this.clock = Math.max(this.clock + 1, Date.now());
    const counted = this.rows.get(key)?.version;
    const next = version ?? (typeof counted === 'number' ? counted + 1 : new Date(this.clock).toISOString());
    const row = { payload, version: next, changedAt: this.clock };
    this.rows.set(key, row);
    return row;
  }
}
