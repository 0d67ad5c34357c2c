import { ConfigAuthorityService } from '../../data/ConfigAuthorityService';
import { TextError } from '../../i18n/TextError';
import { messageOf } from '../../platform/messageOf';
import { askCatalogContext, confirmBoMasterCatalogLock } from '../client/catalogContext';
import { changeCatalogMaps, getCatalogPushFingerprints, getCatalogVersions } from '../client/catalogMaps';
import { type BoSyncTier, getBoSyncTier } from '../client/deviceState';
import { getAuthHeaders } from '../client/deviceToken';
import { decideSeeding } from '../seeding/decideSeeding';
import { seedingRecord } from '../seeding/seedingRecord';
import { buildPushOperations } from './buildPushOperations';
import { readLocalCatalogue } from './localCatalogue';
import { planExchange, type Situation, type Wanted } from './planExchange';
import { type PullOutcome, pullCatalogue } from './pullCatalogue';
import { type ChangesTaken, NOTHING_SENT, pushChanges } from './pushChanges';
import type { ReportProgress } from './SyncProgressReport';
import { endUnderWay, readUnderWay } from './underWay';

export type SyncOptions = Wanted & {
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
  { asksSeeding = false, ...wanted }: SyncOptions,
  report: ReportProgress,
): Promise<CatalogueExchange> {
  report('auth', 0.04);
  await getAuthHeaders();
  const situation = await readSituation(asksSeeding, report);
  const plan = planExchange(situation, wanted);

  if (plan.forgotten) await changeCatalogMaps((maps) => Object.assign(maps, plan.forgotten));
  const before = plan.catchUp && (await pullCatalogue(plan.catchUp, new Set(), report));
  // A register that doesn't know the house yet only listens.
  const sends = plan.sends !== 'nothing' && (situation.virgin || (await knowsHouse()));
  const { open, taken, answer } = sends
    ? await pushChanges(plan.sends === 'everything', report)
    : NOTHING_SENT;
  const pull = await pullCatalogue(plan.pull, open, report);
  // What the back office hasn't taken waits for the next sync, and so does the end of the seeding.
  const isSeeding = situation.seeding !== null;
  if (!isSeeding || open.size === 0) await finish(isSeeding);
  const hasChanged = pull.hasChanged || before?.hasChanged === true;
  return { push: answer, taken, pull: { ...pull, hasChanged } };
}

const knowsHouse = async () => Object.keys(await getCatalogVersions()).length > 0;

/** Asks the back office, and whoever is here which catalogue counts, if `asks`. */
async function readSituation(asks: boolean, report: ReportProgress): Promise<Situation> {
  const tier = await getBoSyncTier();
  const context = await askCatalogContext();
  const house = {
    virgin: context?.virgin ?? false,
    isLocked: context?.catalog_locked_by_bo ?? ConfigAuthorityService.isCatalogLocked(),
  };
  report('export', 0.1);
  if (context) await decideSeeding(house, { asks });
  const isUndecided = await seedingRecord.isOpen();
  const seeding = await seedingRecord.read();
  // Until the other catalogue is here no edit may go there, either.
  if (seeding?.mode === 'adopt_bo' && !context) throw new TextError('services.sorvakCloud.noContext');

  const isBroken = (await readUnderWay()) !== null;
  const state = { boTier: tier, virgin: house.virgin, catalogLockedByBo: house.isLocked };
  const mayAsk = !seeding && !isUndecided && context && !isBroken && shouldConfirmBoMasterLock(state);
  const isLocked = mayAsk ? await askForMaster() : house.isLocked;
  return {
    tier,
    isTold: context !== null,
    virgin: house.virgin,
    isLocked,
    seeding,
    isUndecided,
    isBroken,
    knowsHouse: await knowsHouse(),
  };
}

/** Once the back office is master nothing can be sent any more: it is only asked when nothing waits here. */
async function askForMaster(): Promise<boolean> {
  const versions = await getCatalogVersions();
  if (Object.keys(versions).length > 0) {
    const [local, fingerprints] = [await readLocalCatalogue(), await getCatalogPushFingerprints()];
    if (buildPushOperations({ local, versions, fingerprints }).length > 0) return false;
  }
  try {
    return (await confirmBoMasterCatalogLock()).catalog_locked_by_bo;
  } catch (error) {
    console.warn('[ProgrammationSync] confirmBoMasterCatalogLock:', messageOf(error));
    return false;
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
