import { platform } from './platform';

/**
 * What the key-value store holds under this key, or `otherwise`: also in place of a value of another kind. Fails when
 * that can't be read, so that nobody takes it for empty and writes over it.
 */
export async function storedJson<V>(key: string, otherwise: V): Promise<V> {
  const value: unknown = JSON.parse((await platform.keyValue.get(key)) || 'null');
  const isOfKind =
    value !== null &&
    (otherwise === null ||
      (typeof value === typeof otherwise && Array.isArray(value) === Array.isArray(otherwise)));
  return isOfKind ? (value as V) : otherwise;
}
