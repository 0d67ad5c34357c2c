/*
 * Tells the store which schema the program expects and how an older file is brought up to it.
 */
import { type Schema, schemas } from './schema/schemas';
import type { StoreConfiguration, Upgrade } from './store/StoreConfiguration';
import { shouldCompact } from './store/shouldCompact';
import { upgradeSteps } from './upgrade/upgradeSteps';

const SCHEMA_VERSION = 52;

function upgradeData(upgrade: Upgrade): void {
  // A step with `below` 40 runs for a file of version 39 but not of 40; steps run in list order.
  for (const step of upgradeSteps) if (upgrade.from < step.below) step.run(upgrade);
}

export const MigrationService = {
  getCurrentSchemaVersion: () => SCHEMA_VERSION,

  getMigrationFunction: () => upgradeData,

  getRealmConfig: (list: readonly Schema[] = schemas): StoreConfiguration => ({
    schemas: list,
    schemaVersion: SCHEMA_VERSION,
    upgrade: upgradeData,
    shouldCompact,
  }),
};
