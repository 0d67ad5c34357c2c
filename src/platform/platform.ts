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

/** The one way of all product code to its machine; filled by `providePlatform` before anything else runs. */
export const platform = {} as Platform;

export function providePlatform(facilities: Platform): void {
  Object.assign(platform, facilities);
}
