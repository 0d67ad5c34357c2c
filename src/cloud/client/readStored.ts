import { platform } from '../../platform/platform';

/** A value of the key-value store; null when there is none or it can't be read. */
export async function readStored(key: string): Promise<string | null> {
  try {
    return await platform.keyValue.get(key);
  } catch {
    return null;
  }
}

/** What the back office says again with its next answer needn't hold up this one. */
export async function tryToStore(work: () => Promise<unknown>): Promise<boolean> {
  try {
    await work();
    return true;
  } catch {
    return false;
  }
}
