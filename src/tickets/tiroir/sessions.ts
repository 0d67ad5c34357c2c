import { generateUUID } from '../../data/generateUUID';
import { RealmService } from '../../data/RealmService';
import type { SessionCaisse } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { codeCaisse } from '../codeCaisse';
import { type Notes, readNotes, writeNotes } from '../copies/notes';

/** Names the session of what happened while none was open. */
export const AUCUNE_SESSION = '';

/**
 * How payments and cash moves name a session. Registers that began with one backup hold the same session, each under its
 * own name.
 */
export const nomDe = ({ id }: SessionCaisse): string =>
  readNotes(RealmService.getReadable(), id).sessionName ?? id;

/** All names by which payments and cash moves are those of this session. */
export function nomsDe({ id }: SessionCaisse): string[] {
  const { sessionName = id, restoredAs, formerNames = [] } = readNotes(RealmService.getReadable(), id);
  // With its number, this register takes the place of the one that had made the backup.
  return [sessionName, ...(restoredAs === codeCaisse() ? formerNames : [])];
}

export const estNommee = (session: SessionCaisse, name: string): boolean => nomsDe(session).includes(name);

/**
 * What is known of the sessions that this register has had, by their ids. On a large register each is looked up somewhere
 * else in the file.
 */
export function* sessionsPropres(realm: ObjectStore): Generator<void, ReadonlyMap<string, Notes>> {
  const propres = new Map<string, Notes>();
  for (const { id } of realm.all('SessionCaisse')) {
    propres.set(id, readNotes(realm, id));
    yield;
  }
  return propres;
}

/**
 * The open session came with a backup, of the register with this number. One that was this register's own before stays
 * that, whatever number comes next.
 */
export function noterRestauration(
  realm: ObjectStore,
  restoredAs: number,
  propres: ReadonlyMap<string, Notes> = new Map(),
): void {
  const session = realm.all('SessionCaisse').where({ statut: 'ouverte' }).first();
  if (!session) return;
  const { id } = session;
  const own = propres.get(id);
  const known = readNotes(realm, id);
  // That one may have taken a place itself.
  const before = (known.restoredAs === restoredAs && known.formerNames) || [];
  const formerNames = [known.sessionName ?? id, ...before];
  writeNotes(realm, id, own ?? { restoredAs, formerNames, sessionName: `${id} ${generateUUID()}` });
}
