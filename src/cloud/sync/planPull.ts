import type { CatalogFingerprints, CatalogMaps } from '../client/catalogMaps';
import { isSent } from './buildPushOperations';
import { fingerprintThere } from './fetchCatalogue';
import { entityOf } from './localCatalogue';
import type { Pulled, PulledRow } from './pullData';
import type { CatalogEntity } from './REALM_EXPORT_KEYS';
import { isMirrored, type sinceMapOf } from './sinceMap';

/** What a pull is to do. */
export type PullOrder = {
  /** Fetches everything, as if for the first time. */
  readonly isWhole: boolean;
  /** What becomes of changes that were made here since both sides had the same. */
  readonly changesHere: 'goOut' | 'stay' | 'giveWay';
  /** What becomes of this register's rows that the back office doesn't have. */
  readonly unlisted:
    | 'stay'
    /** Screens, buttons and floor plans are shown as the back office has them. */
    | 'mirror'
    /** Its catalogue takes this one's place. */
    | 'giveWay'
    | 'giveWayButDevices';
  /** The back office owns the catalogue, and nobody has put that off here. */
  readonly isMaster: boolean;
};

export const isAdoption = ({ unlisted }: PullOrder) =>
  unlisted === 'giveWay' || unlisted === 'giveWayButDevices';

export type Row = Pick<PulledRow, 'entity' | 'id' | 'key'>;

/** What is known when the back office has answered. */
type Known = {
  readonly order: PullOrder;
  readonly pulled: Pulled;
  readonly since: ReturnType<typeof sinceMapOf>;
  readonly before: CatalogMaps;
  /** What was sent, now or by a sync that broke off, and what of it wasn't taken just now. */
  readonly sent: CatalogFingerprints;
  readonly open: ReadonlySet<string>;
  /** All rows of this register. */
  readonly here: readonly Row[];
};

export type PullPlan = {
  /** What came, the deletions included. */
  readonly rows: readonly PulledRow[];
  /** Of these, the ones that say nothing new and aren't stored: by key, the fingerprint of what the back office has. */
  readonly old: ReadonlyMap<string, string>;
  /** This register's rows that go although the answer doesn't name them. */
  readonly gone: readonly Row[];
  /** What the back office had before and doesn't list any more, whether it goes here or not. */
  readonly dropped: ReadonlySet<string>;
  /** What was sent, and is there as this register knows it. */
  readonly ownCopies: CatalogFingerprints;
  /** What still counts of what was known before. */
  readonly before: CatalogMaps;
  /** Rows of which neither side has heard count as unchanged, but for those that are still offered. */
  readonly isSettled: boolean;
  readonly open: ReadonlySet<string>;
};

/** A house that has set up none of these doesn't take this register's away. */
const NEEDED_TO_SELL: readonly CatalogEntity[] = [
  ...(['tva', 'taxe', 'profil_taxe', 'profil_taxe_regle', 'devise', 'mode_paiement', 'imprimante'] as const),
];

export function planPull({ order, pulled, since, before, sent, open, here }: Known): PullPlan {
  const { isWhole, changesHere, unlisted, isMaster } = order;
  // A row that was just offered as a new one isn't the one that was deleted there, whose id it may have.
  const rows = pulled.rows.filter(({ key, payload }) => payload || key in before.versions || !open.has(key));

  // What was changed there since is no copy of this register's any more, also once it is changed back.
  const ownCopies = { ...sent };
  for (const row of rows)
    if (sent[row.key] && (!row.payload || fingerprintThere(row) !== sent[row.key])) delete ownCopies[row.key];

  // What was changed here since then stays, and is sent next.
  const old = new Map<string, string>();
  for (const row of rows) {
    const { entity, key, payload, version } = row;
    if (!payload || isWhole || changesHere !== 'goOut' || !isSent(entity)) continue;
    const isKnown = version !== undefined && version === before.versions[key];
    const content = isKnown ? (before.fingerprints[key] ?? fingerprintThere(row)) : ownCopies[key];
    if (content) old.set(key, content);
  }

  const has = new Set(rows.filter(({ payload }) => payload).map(({ entity }) => entity));
  // When adopting, a type that isn't named is one of which the back office has nothing.
  const isNamed = (entity: CatalogEntity) => isAdoption(order) || pulled.entities.has(entity);
  // A list that comes whole doesn't name what was deleted. An empty one may be a mistake.
  const wasDeleted = (key: string) =>
    key in before.versions && since[entityOf(key)] === undefined && has.has(entityOf(key));
  const givesWay = ({ entity, key }: Row): boolean => {
    // Only the back office draws floor plans: until it has, the one that came with this register's first data stays.
    const isPlan = !isSent(entity);
    if (unlisted === 'mirror')
      return isMirrored(entity) && (key in before.versions || (isPlan ? has.has('salle') : isMaster));
    if (unlisted === 'giveWayButDevices') return entity !== 'imprimante' && (!isPlan || has.has('salle'));
    return unlisted === 'giveWay';
  };
  const goes = (row: Row): boolean =>
    isNamed(row.entity) &&
    !pulled.listed.has(row.key) &&
    !open.has(row.key) &&
    (has.has(row.entity) || !NEEDED_TO_SELL.includes(row.entity)) &&
    (wasDeleted(row.key) || givesWay(row));
  const isDropped = (key: string) =>
    !pulled.listed.has(key) && (wasDeleted(key) || (isMirrored(entityOf(key)) && isNamed(entityOf(key))));

  const isFirst = Object.keys(before.versions).length === 0 && Object.keys(ownCopies).length === 0;
  return {
    rows,
    old,
    gone: here.filter(goes),
    dropped: new Set(Object.keys(before.versions).filter(isDropped)),
    ownCopies,
    before: isWhole ? { ...before, versions: {} } : before,
    // What the back office doesn't have then isn't offered.
    isSettled: changesHere !== 'goOut' || isFirst || isWhole,
    open,
  };
}
