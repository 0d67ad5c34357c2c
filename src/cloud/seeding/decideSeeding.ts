import { getCatalogVersions } from '../client/catalogMaps';
import { UNDER_WAY } from '../client/forgetCatalogue';
import { readStored } from '../client/readStored';
import { readLocalCatalogue } from '../sync/localCatalogue';
import { DeviceCatalogueMarker } from './DeviceCatalogueMarker';
import { requestSeedingChoice } from './seedingChoice';
import { seedingRecord } from './seedingRecord';

/** A register that has none of these has no catalogue. */
const MADE_HERE: readonly string[] = ['article', 'famille', 'groupe_options', 'ecran', 'bouton_ecran'];

/**
 * Notes which of the two catalogues counts, if that is still open. Only somebody can choose between two that hold
 * something, and may put it off. Runs in its turn of the catalogue's queue.
 */
export async function decideSeeding({ virgin, asks }: { virgin: boolean; asks: boolean }): Promise<void> {
  if (!(await seedingRecord.isOpen())) return;
  if (virgin || (await isFilling())) return seedingRecord.begin('push_virgin');
  if (!asks) return;
  const hasNothing =
    DeviceCatalogueMarker.consumeDeviceCatalogueEmptyAtPairing() && !(await hasMadeSomething());
  if (hasNothing || (await requestSeedingChoice())) await seedingRecord.begin('adopt_bo');
}

/** The decision may come long after the pairing. */
async function hasMadeSomething(): Promise<boolean> {
  const versions = await getCatalogVersions();
  const local = await readLocalCatalogue();
  return [...local].some(([key, { entity }]) => MADE_HERE.includes(entity) && !(key in versions));
}

/** What this register has begun to send to an empty house is its own catalogue, not one to adopt. */
async function isFilling(): Promise<boolean> {
  const knowsHouse = Object.keys(await getCatalogVersions()).length > 0;
  return !knowsHouse && ((await readStored(UNDER_WAY)) ?? '{}') !== '{}';
}
