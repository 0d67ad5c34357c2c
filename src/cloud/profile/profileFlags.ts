import { loadRealmConfig } from '../../data/loadRealmConfig';
import { isStandIn } from '../../data/standIns';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { writeSetting } from '../../data/writeSetting';
import type { PlainRecord } from '../../platform/PlainReading';

/** What the house's profile switches on this register alone; the catalogue, which all share, says something else. */
export const PROFILE_FLAGS = {
  ModePaiement: 'actif',
  Remise: 'actif',
  CentreProduction: 'actif',
  Ecran: 'ecranVisible',
} as const;

export type ProfileType = keyof typeof PROFILE_FLAGS;

const hasFlag = (type: string): type is ProfileType => Object.hasOwn(PROFILE_FLAGS, type);

/** A row as the catalogue has it, and when the profile changed it here. */
type Noted = { readonly flag: boolean; readonly changedAt: string | null; readonly switchedAt: string };
type Notes = Record<string, Noted>;

/** In the database, so that it is true after a restore, too. */
const NOTES = 'sorvak_profile_flags';

const read = (): Notes => JSON.parse(loadRealmConfig(NOTES) || '{}');
const keyOf = (type: ProfileType, id: string) => `${type}:${id}`;

export type Switched = { readonly type: ProfileType; readonly id: string; readonly flag: boolean };
type Switchable = { dateModification: Date | null } & Record<string, unknown>;
const iso = (date: Date | null) => date?.toISOString() ?? null;

/** Switches rows as the profile wants it, inside the caller's write transaction. The back office doesn't hear of it. */
export function switchByProfile(realm: ObjectStore, wanted: readonly Switched[]): void {
  if (wanted.length === 0) return;
  const notes = read();
  for (const { type, id, flag } of wanted) {
    const row = realm.find(type, id) as Switchable | null;
    const name = PROFILE_FLAGS[type];
    if (!row || row[name] === flag || isStandIn(type, row)) continue;
    const key = keyOf(type, id);
    const noted = notes[key];
    const isOwnDate = noted?.switchedAt === iso(row.dateModification);
    const catalogued = {
      flag: noted?.flag ?? (row[name] as boolean),
      changedAt: isOwnDate ? noted!.changedAt : iso(row.dateModification),
    };
    const now = new Date();
    if (catalogued.flag === flag) delete notes[key];
    else notes[key] = { ...catalogued, switchedAt: now.toISOString() };
    row[name] = flag;
    row.dateModification = notes[key] ? now : catalogued.changedAt ? new Date(catalogued.changedAt) : null;
  }
  writeSetting(realm, NOTES, JSON.stringify(notes));
}

/** Gives exported rows as they would be without the profile, which tells whether somebody has changed them. */
export function profileRemover(): (type: string, row: PlainRecord) => PlainRecord {
  const notes = read();
  return (type, row) => {
    const noted = hasFlag(type) ? notes[keyOf(type, String(row.id))] : undefined;
    if (!noted) return row;
    const isOwnDate = row.dateModification === noted.switchedAt;
    return {
      ...row,
      [PROFILE_FLAGS[type as ProfileType]]: noted.flag,
      ...(isOwnDate && { dateModification: noted.changedAt }),
    };
  };
}

/**
 * Gives the rows back what the catalogue says, inside the caller's write transaction, and answers what the profile had
 * made of them: for `switchByProfile`, once the catalogue was changed.
 */
export function liftProfile(realm: ObjectStore): readonly Switched[] {
  const switched = Object.entries(read()).flatMap(([key, { flag }]) => {
    const [, type, id] = /^(\w+):(.*)$/s.exec(key)!;
    return hasFlag(type!) ? [{ type, id: id!, flag: !flag }] : [];
  });
  switchByProfile(
    realm,
    switched.map((row) => ({ ...row, flag: !row.flag })),
  );
  return switched;
}
