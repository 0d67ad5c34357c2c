import type { Connection } from './Connection';
import type { DatabaseFile } from './DatabaseFile';
import type { KeyValueStore } from './KeyValueStore';

/** What the register asks of the machine that it runs on. */
export interface Platform {
  /** The register is a terminal, whatever draws it. */
  os: 'android' | 'ios';
  readonly connection: Connection;
  readonly database: DatabaseFile;
  readonly keyValue: KeyValueStore;
}
