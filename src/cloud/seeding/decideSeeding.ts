import { getCatalogVersions } from '../client/catalogMaps';
import { fetchCatalogue, fingerprintThere } from '../sync/fetchCatalogue';
import { readLocalCatalogue } from '../sync/localCatalogue';
import { readUnderWay } from '../sync/underWay';
import { syncRest } from '../syncRest';
import { DeviceCatalogueMarker } from './DeviceCatalogueMarker';
import { requestSeedingChoice } from './seedingChoice';
import { seedingRecord } from './seedingRecord';

/** A register that has none of these has no catalogue. */
const MADE_HERE: readonly string[] = ['article', 'famille', 'groupe_options', 'ecran', 'bouton_ecran'];

type House = { readonly virgin: boolean; readonly isLocked: boolean };

/**
 * Notes which of the two catalogues counts, if that is still open. Only somebody can choose between two that hold
 * something, and may put it off. Runs in its turn of the catalogue's queue.
 */
export async function decideSeeding(house: House, { asks }: { asks: boolean }): Promise<void> {
  const isPushing = (await seedingRecord.read())?.mode === 'push_virgin';
  if (!isPushing && !(await seedingRecord.isOpen())) return;
  if (house.virgin || (await isFilledFromHere(house, isPushing))) return seedingRecord.begin('push_virgin');
  if (isPushing) {
    // Another register was faster. Whoever has nothing to lose by that needn't be asked.
    await seedingRecord.reopen();
    if (!(await hasMadeSomething(new Set()))) return seedingRecord.begin('adopt_bo');
  }
  if (!asks) return;
  const hasNothing =
    DeviceCatalogueMarker.consumeDeviceCatalogueEmptyAtPairing() &&
    !(await hasMadeSomething(await keysKnown()));
  if (!hasNothing && !(await requestSeedingChoice())) return;
  await seedingRecord.begin('adopt_bo');
  syncRest.end();
}

const keysKnown = async () => new Set(Object.keys(await getCatalogVersions()));

/** Of what the back office doesn't have; the decision may come long after the pairing. */
async function hasMadeSomething(there: ReadonlySet<string>): Promise<boolean> {
  const local = await readLocalCatalogue();
  return [...local].some(([key, { entity }]) => MADE_HERE.includes(entity) && !there.has(key));
}

/** What this register has begun to send to an empty house is its own catalogue, not one to adopt. */
async function isFilledFromHere({ isLocked }: House, isPushing: boolean): Promise<boolean> {
  // Once the back office is master it takes nothing more: what it lacks would be lost here.
  const canHaveAll = async (there: ReadonlySet<string>) => !isLocked || !(await hasMadeSomething(there));
  const sent = (await readUnderWay()) ?? {};
  const known = await keysKnown();
  // Either all of it has arrived, or nothing was sent before somebody else did.
  if (Object.keys(sent).length === 0) return isPushing && known.size > 0 && canHaveAll(known);
  if (known.size > 0 && !isPushing) return false;
  const rows = (await fetchCatalogue()).rows.filter(({ payload }) => payload);
  const isFromHere = rows.some((row) => fingerprintThere(row) === sent[row.key]);
  return isFromHere && canHaveAll(new Set(rows.map(({ key }) => key)));
}
