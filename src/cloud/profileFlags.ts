import { loadRealmConfig } from '../data/loadRealmConfig';
import type { ObjectStore } from '../data/store/ObjectStore';
import type { PlainRecord } from '../data/store/plainRecords';
import { writeSetting } from '../data/writeSetting';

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

type Switchable = { dateModification: Date | null } & Record<string, unknown>;
const iso = (date: Date | null) => date?.toISOString() ?? null;

/** Switches rows as the profile wants it, inside the caller's write transaction. The back office doesn't hear of it. */
export function switchByProfile(
  realm: ObjectStore,
  wanted: readonly { readonly type: ProfileType; readonly id: string; readonly flag: boolean }[],
): void {
  const notes = read();
  for (const { type, id, flag } of wanted) {
    const row = realm.find(type, id) as Switchable | null;
    const name = PROFILE_FLAGS[type];
    if (!row || row[name] === flag) continue;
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

/** Which flags the profile holds just now. */
export function flagsOfProfile(realm: ObjectStore): Parameters<typeof switchByProfile>[1] {
  return Object.keys(read()).flatMap((key) => {
    const [, type, id] = /^(\w+):(.*)$/s.exec(key)!;
    const row = hasFlag(type!) ? realm.find(type, id!) : null;
    return row
      ? [
          {
            type: type as ProfileType,
            id: id!,
            flag: (row as Switchable)[PROFILE_FLAGS[type as ProfileType]] as boolean,
          },
        ]
      : [];
  });
}
