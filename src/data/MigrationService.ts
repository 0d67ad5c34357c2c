import { type Schema, schemas } from './schema/schemas';
import type { StoreConfiguration } from './store/openObjectStore';
import { shouldCompact } from './store/shouldCompact';

const SCHEMA_VERSION = 52;

export const MigrationService = {
  getCurrentSchemaVersion: () => SCHEMA_VERSION,

  getRealmConfig: (list: readonly Schema[] = schemas): StoreConfiguration => ({
    schemas: list,
    schemaVersion: SCHEMA_VERSION,
    shouldCompact,
  }),
};
