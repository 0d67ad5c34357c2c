import { platform } from '../../platform/platform';
import { storedJson } from '../../platform/storedJson';
import { getBoSyncTier, isCatalogLockedByBo, SEEDING_OPEN } from '../client/deviceState';
import { forgetCatalogue, SEEDING } from '../client/forgetCatalogue';
import { readStored } from '../client/readStored';

/** Which of the two catalogues takes the other's place. */
type SeedingMode = 'push_virgin' | 'adopt_bo';

export type SeedingRecord = {
  readonly mode: SeedingMode;
  /** Null when nobody had to choose: the register was restored, and its printers are still its own. */
  readonly userChoice: 'adopt' | null;
  readonly phase: 'started';
};

/** Stands from the decision until both catalogues are one; every sync in between goes on with it. */
export const seedingRecord = {
  /** Whether the decision waits: for an answer of the back office, or because somebody has put it off. */
  async isOpen(): Promise<boolean> {
    const noted = await readStored(SEEDING_OPEN);
    // Earlier versions made no note: there a catalogue that nobody owns is one that wasn't decided on.
    if (noted === null) return (await getBoSyncTier()) === 'full' && !(await isCatalogLockedByBo());
    return noted === '1';
  },

  async read(): Promise<SeedingRecord | null> {
    try {
      const record = await storedJson<SeedingRecord | null>(SEEDING, null);
      return record?.mode === 'push_virgin' || record?.mode === 'adopt_bo' ? record : null;
    } catch {
      return null;
    }
  },

  async begin(
    mode: SeedingMode,
    userChoice: SeedingRecord['userChoice'] = mode === 'adopt_bo' ? 'adopt' : null,
  ): Promise<void> {
    const record: SeedingRecord = { mode, userChoice, phase: 'started' };
    await platform.keyValue.setMany({ [SEEDING]: JSON.stringify(record), [SEEDING_OPEN]: '0' });
  },

  /** What was decided doesn't hold any more: the register doesn't know this house yet, and begins by listening. */
  async reopen(): Promise<void> {
    await platform.keyValue.set(SEEDING_OPEN, '1');
    await forgetCatalogue();
  },

  remove: () => platform.keyValue.remove(SEEDING),
};
