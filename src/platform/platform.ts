import type { Platform } from './Platform';

/** The one way of all product code to its machine; filled by `providePlatform` before anything else runs. */
export const platform = {} as Platform;

export function providePlatform(facilities: Platform): void {
  Object.assign(platform, facilities);
}
