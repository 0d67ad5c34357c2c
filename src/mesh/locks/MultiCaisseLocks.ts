import { type MeshFrame, nameIn, type SentFrame } from '../transport/MeshFrame';

export type TableHolder = {
  readonly deviceId: string;
  readonly deviceName: string | null;
  /** Milliseconds since 1970. */
  readonly acquiredAt: number;
};

type Winner = Pick<TableHolder, 'deviceId' | 'deviceName'> & { readonly tableNumber: string };

export type LockEvents = {
  /** Another register has taken or left a table, or all of them may have changed. */
  tableLockChange:
    | ({ readonly locked: true } & Winner)
    | { readonly locked: false; readonly tableNumber: string; readonly deviceId: string | null }
    | { readonly locked: null };
  /** Another register has won a table that this one held. */
  tableLockDenied: Winner;
};

type Emit = <E extends keyof LockEvents>(event: E, value: LockEvents[E]) => void;
type Send = (frame: SentFrame) => boolean;

type Options = {
  readonly send: Send;
  readonly emit: Emit;
  readonly getDeviceId: () => string | null;
  readonly getDeviceName: () => string | null;
};

type Claim = Pick<TableHolder, 'deviceId' | 'acquiredAt'>;

const timeOf = (value: unknown) => (Number.isFinite(value) ? (value as number) : 0);

/** The frame's sender as the holder of a table; null when it names nobody. */
function holderIn(said: Readonly<Record<string, unknown>>): TableHolder | null {
  const deviceId = nameIn(said.deviceId);
  if (deviceId === null) return null;
  return { deviceId, deviceName: nameIn(said.deviceName), acquiredAt: timeOf(said.acquiredAt) };
}

/** Which register works on which table. All come to the same answer when two take one at once. */
export class MultiCaisseLocks {
  /** Held by other registers. */
  readonly lockedTables = new Map<string, TableHolder>();
  readonly #own = new Map<string, { readonly acquiredAt: number }>();
  readonly #options: Options;

  constructor(options: Options) {
    this.#options = options;
  }

  /** Claims the table; true when another register heard of it. The others hear of it later otherwise. */
  lockTable(tableNumber: string | number | null | undefined, acquiredAt?: number): boolean {
    const table = nameIn(tableNumber);
    if (table === null) return false;
    const since = this.#own.get(table)?.acquiredAt ?? (timeOf(acquiredAt) || Date.now());
    this.#own.set(table, { acquiredAt: since });
    return this.#options.send(this.#claimOf(table, since));
  }

  unlockTable(tableNumber: string | number | null | undefined): boolean {
    const table = nameIn(tableNumber);
    if (table === null) return false;
    this.#own.delete(table);
    const deviceId = this.#options.getDeviceId();
    return this.#options.send({ type: 'TABLE_UNLOCK', tableNumber: table, deviceId });
  }

  /** Whether another register has the table. */
  isTableLocked(tableNumber: string | number): { locked: boolean; deviceName?: string | null } {
    const holder = this.lockedTables.get(String(tableNumber));
    return holder ? { locked: true, deviceName: holder.deviceName } : { locked: false };
  }

  /** Whether this register has it. */
  holdsTable(tableNumber: string | number): boolean {
    return this.#own.has(String(tableNumber));
  }

  announceOwnLocks(send: Send): void {
    for (const [table, { acquiredAt }] of this.#own) send(this.#claimOf(table, acquiredAt));
  }

  /** Who claims a table later has it; at the same moment the lesser name. */
  resolveConflict<C extends Claim>(existing: C | null | undefined, incoming: C): C {
    if (!existing) return incoming;
    if (existing.acquiredAt !== incoming.acquiredAt)
      return existing.acquiredAt > incoming.acquiredAt ? existing : incoming;
    return existing.deviceId <= incoming.deviceId ? existing : incoming;
  }

  dropLocksOf(deviceId: string | null): void {
    this.#drop((holder) => holder === deviceId);
  }

  /** Forgets what registers hold that can't be heard of any more. */
  dropLocksExceptOf(linked: ReadonlySet<string>): void {
    this.#drop((holder) => !linked.has(holder));
  }

  dropAllLocks(): void {
    this.#drop(() => true);
  }

  applyLock(frame: MeshFrame): void {
    const table = nameIn(frame.tableNumber);
    const incoming = holderIn(frame);
    const self = this.#options.getDeviceId();
    if (table === null || !incoming || incoming.deviceId === self) return;
    const own = this.#own.get(table);
    if (!own) {
      const winner = this.resolveConflict(this.lockedTables.get(table), incoming);
      this.lockedTables.set(table, winner);
      this.#tellTaken(table, winner);
    } else if (this.resolveConflict<Claim>({ ...own, deviceId: self ?? '' }, incoming) === incoming) {
      this.#lose(table, incoming);
    }
  }

  applyUnlock(frame: MeshFrame): void {
    const tableNumber = nameIn(frame.tableNumber);
    if (tableNumber === null) return;
    const deviceId = nameIn(frame.deviceId);
    const holder = this.lockedTables.get(tableNumber);
    if (holder && holder.deviceId !== deviceId) {
      console.warn(
        `[MultiCaisse] TABLE_UNLOCK ignore : ${deviceId} n'est pas proprietaire de la table ${tableNumber} (detenue par ${holder.deviceId})`,
      );
      return;
    }
    this.lockedTables.delete(tableNumber);
    this.#options.emit('tableLockChange', { tableNumber, locked: false, deviceId });
  }

  /** The hub has given the table to another register. */
  applyDenied(frame: MeshFrame): void {
    const table = nameIn(frame.tableNumber);
    const holder = holderIn(frame);
    if (table !== null && holder) this.#lose(table, holder);
  }

  /** All that the hub knows. */
  applyState({ locks }: MeshFrame): void {
    this.lockedTables.clear();
    for (const [table, said] of Object.entries(locks ?? {})) {
      const holder = holderIn(said ?? {});
      if (holder && holder.deviceId !== this.#options.getDeviceId()) this.lockedTables.set(table, holder);
    }
    this.#options.emit('tableLockChange', { locked: null });
  }

  #claimOf(tableNumber: string, acquiredAt: number): SentFrame {
    const { getDeviceId, getDeviceName } = this.#options;
    return {
      type: 'TABLE_LOCK',
      tableNumber,
      acquiredAt,
      deviceId: getDeviceId(),
      deviceName: getDeviceName(),
    };
  }

  #lose(table: string, winner: TableHolder): void {
    this.#own.delete(table);
    this.lockedTables.set(table, winner);
    const { deviceId, deviceName } = winner;
    this.#options.emit('tableLockDenied', { tableNumber: table, deviceName, deviceId });
    this.#tellTaken(table, winner);
  }

  #tellTaken(tableNumber: string, { deviceId, deviceName }: TableHolder): void {
    this.#options.emit('tableLockChange', { tableNumber, locked: true, deviceName, deviceId });
  }

  #drop(isGone: (deviceId: string) => boolean): void {
    for (const [tableNumber, { deviceId }] of [...this.lockedTables]) {
      if (!isGone(deviceId)) continue;
      this.lockedTables.delete(tableNumber);
      this.#options.emit('tableLockChange', { tableNumber, locked: false, deviceId });
    }
  }
}
