import { ConfigAuthorityService } from '../../data/ConfigAuthorityService';
import { TextError } from '../../i18n/TextError';
import { messageOf } from '../../platform/messageOf';
import { askCatalogContext, confirmBoMasterCatalogLock } from '../client/catalogContext';
import { changeCatalogMaps, getCatalogPushFingerprints, getCatalogVersions } from '../client/catalogMaps';
import { type BoSyncTier, getBoSyncTier } from '../client/deviceState';
import { getAuthHeaders } from '../client/deviceToken';
import { decideSeeding } from '../seeding/decideSeeding';
import { seedingRecord } from '../seeding/seedingRecord';
import { type BackOfficeSide, takesChanges, type Unlisted } from './BackOfficeSide';
import { buildPushOperations, isSent } from './buildPushOperations';
import { entityOf, readLocalCatalogue } from './localCatalogue';
import { type PullOutcome, pullCatalogue } from './pullCatalogue';
import { type ChangesTaken, NOTHING_SENT, pushChanges } from './pushChanges';
import type { ReportProgress } from './SyncProgressReport';
import { isMirrored } from './sinceMap';
import { endUnderWay, readUnderWay } from './underWay';

export type SyncOptions = {
  /** Sends unchanged rows, too. */
  readonly forceFullPush?: boolean;
  /** Fetches the whole catalogue, as if for the first time. */
  readonly forceFullCatalogPull?: boolean;
  /** Asks which of the two catalogues counts, if that was put off. */
  readonly asksSeeding?: boolean;
};

export type CatalogueExchange = {
  readonly push: Readonly<Record<string, unknown>>;
  readonly taken: ChangesTaken;
  readonly pull: PullOutcome;
};

/** At the tier "full" the back office becomes master of a catalogue that it has. */
export const shouldConfirmBoMasterLock = (state: {
  readonly boTier: BoSyncTier;
  readonly virgin?: boolean;
  readonly catalogLockedByBo?: boolean;
}) => state.boTier === 'full' && state.virgin !== true && state.catalogLockedByBo !== true;

/**
 * Brings this register's catalogue and the back office's together, whatever the last try broke off at. Runs in its
 * turn of the catalogue's queue.
 */
export async function exchangeCatalogue(
  { forceFullPush = false, forceFullCatalogPull = false, asksSeeding = false }: SyncOptions,
  report: ReportProgress,
): Promise<CatalogueExchange> {
  report('auth', 0.04);
  await getAuthHeaders();
  const tier = await getBoSyncTier();
  const context = await askCatalogContext();
  const side: BackOfficeSide = {
    tier,
    virgin: context?.virgin ?? false,
    isLocked: context?.catalog_locked_by_bo ?? ConfigAuthorityService.isCatalogLocked(),
  };
  report('export', 0.1);

  if (context) await decideSeeding(side, { asks: asksSeeding });
  const isOpen = await seedingRecord.isOpen();
  const seeding = await seedingRecord.read();
  if (seeding?.mode === 'adopt_bo' && !side.virgin) {
    // Until the other catalogue is here no edit may go there, either.
    if (!context) throw new TextError('services.sorvakCloud.noContext');
    const isChosen = seeding.userChoice !== null;
    const unlisted: Unlisted = (key, { hasRooms }) => {
      const isOwn = entityOf(key) === 'imprimante' || (isPlan(key) && !hasRooms);
      return isOwn && !isChosen ? 'stays' : 'goes';
    };
    await changeCatalogMaps((maps) => Object.assign(maps, { versions: {} }));
    const pull = await pullCatalogue(side, { isWhole: true, unlisted, isAdoption: true }, report);
    await finish(true);
    return { push: NOTHING_SENT.answer, taken: NOTHING_SENT.taken, pull };
  }

  const broken = await readUnderWay();
  if (!seeding && !isOpen && context && !broken && shouldConfirmBoMasterLock(masterState(side)))
    await askForMaster(side);
  if (side.virgin) await changeCatalogMaps((maps) => Object.assign(maps, { versions: {}, fingerprints: {} }));
  const knowsHouse = async () => Object.keys(await getCatalogVersions()).length > 0;
  // A whole fetch doesn't name what was deleted there.
  const isCatchingUp = (forceFullCatalogPull && (await knowsHouse())) || (broken && !side.isLocked);
  const before =
    isCatchingUp && !side.virgin ? await pullCatalogue(side, { unlisted: () => 'stays' }, report) : null;

  // Without a single version this register doesn't know the house yet: it only listens.
  const isKnown = await knowsHouse();
  const sends = takesChanges(side) && (side.virgin || isKnown);
  const { open, taken, ...sent } = sends
    ? await pushChanges(forceFullPush || side.virgin, report)
    : NOTHING_SENT;
  const isMaster = side.isLocked && !isOpen;
  const pull = await pullCatalogue(
    side,
    {
      isWhole: forceFullCatalogPull,
      unlisted: context && !side.virgin ? mirroring(isMaster) : () => 'stays',
      open,
      isMaster,
    },
    report,
  );
  // What the back office hasn't taken waits for the next sync, and so does the end of the seeding.
  if (!seeding || open.size === 0) await finish(seeding !== null);
  const hasChanged = pull.hasChanged || (before?.hasChanged ?? false);
  return { push: sent.answer, taken, pull: { ...pull, hasChanged } };
}

/** Only the back office draws floor plans: until it has, the one that came with this register's first data stays. */
const isPlan = (key: string) => !isSent(entityOf(key));

/**
 * With the back office as master, screens and buttons are its alone. Until then it only takes back those that it has had:
 * this register's own stay.
 */
const mirroring =
  (isMaster: boolean): Unlisted =>
  (key, { had, hasRooms }) =>
    isMirrored(entityOf(key)) && (had || (isPlan(key) ? hasRooms : isMaster)) ? 'goes' : 'stays';

const masterState = ({ tier, virgin, isLocked }: BackOfficeSide) => ({
  boTier: tier,
  virgin,
  catalogLockedByBo: isLocked,
});

/** Once the back office is master nothing can be sent any more: it is only asked when nothing waits here. */
async function askForMaster(side: BackOfficeSide): Promise<void> {
  const versions = await getCatalogVersions();
  if (Object.keys(versions).length > 0) {
    const [local, fingerprints] = [await readLocalCatalogue(), await getCatalogPushFingerprints()];
    if (buildPushOperations({ local, versions, fingerprints }).length > 0) return;
  }
  try {
    side.isLocked = (await confirmBoMasterCatalogLock()).catalog_locked_by_bo;
  } catch (error) {
    console.warn('[ProgrammationSync] confirmBoMasterCatalogLock:', messageOf(error));
  }
}

async function finish(isSeeding: boolean): Promise<void> {
  if (isSeeding) {
    try {
      await confirmBoMasterCatalogLock();
      await seedingRecord.remove();
    } catch (error) {
      // The next sync asks again, and what was sent still tells it whose catalogue is there.
      console.warn('[ProgrammationSync] confirmBoMasterCatalogLock:', messageOf(error));
      return;
    }
  }
  await endUnderWay();
}
