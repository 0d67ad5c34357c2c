import { vi } from 'vitest';
import type { DeviceOptions } from '../../device/DeviceService';
import type { TestRegister } from './freshRegister';

/**
 * One more register in the same test. It has modules of its own: `load` imports what the test needs of them, as in
 * `separateRegister(() => import('../data/RealmService'))`.
 */
export async function separateRegister<Modules>(
  load: () => Promise<Modules>,
  machine?: Omit<DeviceOptions, 'dataFolder'>,
): Promise<{ readonly register: TestRegister; readonly modules: Modules }> {
  vi.resetModules();
  const { freshRegister } = await import('./freshRegister');
  const register = await freshRegister(machine);
  return { register, modules: await load() };
}
